<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2080</name>
<message><source>Datoteka s točkami</source><translation>The file of points</translation></message>
<message><source>D&amp;atoteka:</source><translation>Fi&amp;le:</translation></message>
<message><source>&amp;Prebrskaj...</source><translation>B&amp;rowse...</translation></message>
</context>
</TS>
