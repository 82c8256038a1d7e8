<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2061</name>
<message><source>Teren prečnega profila</source><translation>Ground of a cross section</translation></message>
<message><source>Profil:</source><translation>Section:</translation></message>
<message><source>Vir terena</source><translation>Ground source</translation></message>
<message><source>&amp;Iz modela terena</source><translation>&amp;From the terrain model</translation></message>
<message><source>&amp;Višine na površini</source><translation>&amp;Heights on the surface</translation></message>
<message><source>&amp;Točke blizu profila</source><translation>&amp;Points near the section</translation></message>
<message><source>Prikaz točk</source><translation>Show the points</translation></message>
<message><source>&amp;Z odmikom in višino</source><translation>&amp;By offset and height</translation></message>
<message><source>&amp;S koordinatami</source><translation>By &amp;coordinates</translation></message>
<message><source>&amp;Nova točka</source><translation>&amp;New point</translation></message>
<message><source>Iz&amp;briši</source><translation>&amp;Delete</translation></message>
<message><source>&amp;Osveži teren</source><translation>&amp;Read ground again</translation></message>
</context>
</TS>
