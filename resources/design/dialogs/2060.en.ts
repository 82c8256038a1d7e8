<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2060</name>
<message><source>Vrstni red stolpcev</source><translation>Order of the columns</translation></message>
<message><source>Znak, &amp;ki loči skupine:</source><translation>&amp;Character that parts the groups:</translation></message>
<message><source>Povlecite naslove v vrstni red, kot je v datoteki. S klikom na naslov izberete vsebino stolpca.</source><translation>Drag the titles into the order of the file. Click a title to choose what the column holds.</translation></message>
<message><source>&amp;Glava skupine:</source><translation>&amp;Header line:</translation></message>
<message><source>&amp;Vrstice s točkami:</source><translation>&amp;Lines of points:</translation></message>
</context>
</TS>
