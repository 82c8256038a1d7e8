<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2101</name>
<message><source>Prečni profili</source><translation>Cross sections</translation></message>
<message><source>Blok s količinami</source><translation>Block of quantities</translation></message>
<message><source>&amp;Odmik od planuma v desno:</source><translation>&amp;Offset from the formation, to the right:</translation></message>
<message><source>Odmik od &amp;planuma navzgor:</source><translation>Offset from &amp;the formation, upwards:</translation></message>
<message><source>&amp;Blok...</source><translation>B&amp;lock...</translation></message>
<message><source>Risba</source><translation>Drawing</translation></message>
<message><source>Zr&amp;cali profile (regulacija)</source><translation>&amp;Mirror the sections (river regulation)</translation></message>
<message><source>&amp;Riši površine</source><translation>&amp;Draw the areas</translation></message>
</context>
</TS>
