<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2057</name>
<message><source>Datoteka z izmero</source><translation>The survey's file</translation></message>
<message><source>D&amp;atoteka:</source><translation>Fi&amp;le:</translation></message>
<message><source>&amp;Prebrskaj...</source><translation>B&amp;rowse...</translation></message>
</context>
</TS>
