<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2091</name>
<message><source>Položaj profila</source><translation>Position of a section</translation></message>
<message><source>Glava skupine podaja</source><translation>The header line gives</translation></message>
<message><source>&amp;Koordinati X in Y</source><translation>&amp;The coordinates X and Y</translation></message>
<message><source>&amp;Stacionažo</source><translation>The &amp;station</translation></message>
<message><source>&amp;Le ime profila, ki že obstaja</source><translation>&amp;Only the name of a section that exists</translation></message>
</context>
</TS>
