<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2042</name>
<message><source>Atribut</source><translation>Attribute</translation></message>
<message><source>&amp;Oznaka:</source><translation>&amp;Tag:</translation></message>
<message><source>&amp;Podatek:</source><translation>&amp;Data:</translation></message>
</context>
</TS>
