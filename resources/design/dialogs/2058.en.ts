<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2058</name>
<message><source>Vrstni red stolpcev</source><translation>Order of the columns</translation></message>
<message><source>Povlecite naslove v vrstni red, kot je v datoteki. S klikom na naslov izberete vsebino stolpca.</source><translation>Drag the titles into the order of the file. Click a title to choose what the column holds.</translation></message>
</context>
</TS>
