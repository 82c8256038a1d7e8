<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog6104</name>
<message><source>Krivine osi</source><translation>Curves of the axis</translation></message>
<message><source>&amp;Dvojni klik odpre krivino:</source><translation>&amp;A double click opens a curve:</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
