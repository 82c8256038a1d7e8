<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2025</name>
<message><source>Prečni profili</source><translation>Cross sections</translation></message>
<message><source>&amp;Samodejni profili...</source><translation>&amp;Automatic sections...</translation></message>
<message><source>&amp;Nov</source><translation>&amp;New</translation></message>
<message><source>&amp;Točke terena...</source><translation>&amp;Ground points...</translation></message>
<message><source>&amp;Vir terena...</source><translation>Ground &amp;source...</translation></message>
<message><source>&amp;Osveži teren</source><translation>&amp;Read ground again</translation></message>
<message><source>&amp;Uvozi seznam...</source><translation>&amp;Import list...</translation></message>
<message><source>Uvozi &amp;izmero...</source><translation>I&amp;mport survey...</translation></message>
<message><source>Iz&amp;briši</source><translation>&amp;Delete</translation></message>
<message><source>Izb&amp;riši vse</source><translation>D&amp;elete all</translation></message>
</context>
</TS>
