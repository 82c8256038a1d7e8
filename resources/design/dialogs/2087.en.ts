<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2087</name>
<message><source>Velikost lista</source><translation>Sheet size</translation></message>
<message><source>List</source><translation>Sheet</translation></message>
<message><source>Ši&amp;rina:</source><translation>&amp;Width:</translation></message>
<message><source>&amp;Višina:</source><translation>&amp;Height:</translation></message>
<message><source>Robovi</source><translation>Margins</translation></message>
<message><source>&amp;Levo:</source><translation>&amp;Left:</translation></message>
<message><source>&amp;Desno:</source><translation>&amp;Right:</translation></message>
<message><source>&amp;Zgoraj:</source><translation>&amp;Top:</translation></message>
<message><source>&amp;Spodaj:</source><translation>&amp;Bottom:</translation></message>
</context>
</TS>
