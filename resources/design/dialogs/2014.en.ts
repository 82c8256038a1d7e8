<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2014</name>
<message><source>Nov objekt</source><translation>New object</translation></message>
<message><source>&amp;Ime:</source><translation>&amp;Name:</translation></message>
<message><source>Vrsta</source><translation>Kind</translation></message>
<message><source>&amp;Cesta</source><translation>&amp;Road</translation></message>
<message><source>Ž&amp;eleznica</source><translation>R&amp;ailway</translation></message>
<message><source>&amp;Regulacija vodotoka</source><translation>Ri&amp;ver regulation</translation></message>
<message><source>&amp;Kanal</source><translation>&amp;Sewer</translation></message>
</context>
</TS>
