<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2100</name>
<message><source>Vir terena</source><translation>Ground source</translation></message>
<message><source>&amp;Iz modela terena (sicer le lastne točke profila)</source><translation>&amp;From the terrain model (else the section's own points only)</translation></message>
<message><source>Iz modela se vzamejo</source><translation>Taken from the model</translation></message>
<message><source>&amp;Višine na površini</source><translation>&amp;Heights on the surface</translation></message>
<message><source>&amp;Točke blizu profila</source><translation>&amp;Points near the section</translation></message>
</context>
</TS>
