<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2062</name>
<message><source>Samodejni prečni profili</source><translation>Automatic cross sections</translation></message>
<message><source>Razpored</source><translation>Spacing</translation></message>
<message><source>&amp;V glavnih točkah krivin</source><translation>&amp;At the main points of curves</translation></message>
<message><source>V &amp;enakih razmikih</source><translation>At &amp;regular intervals</translation></message>
<message><source>&amp;Razmik:</source><translation>&amp;Interval:</translation></message>
<message><source>&amp;Začetna stacionaža:</source><translation>&amp;Start station:</translation></message>
<message><source>Teren</source><translation>Ground</translation></message>
<message><source>Širina &amp;levo od osi:</source><translation>&amp;Width left of the axis:</translation></message>
<message><source>Širina &amp;desno od osi:</source><translation>Width right &amp;of the axis:</translation></message>
<message><source>&amp;Korak po površini:</source><translation>Step on &amp;the surface:</translation></message>
<message><source>&amp;Največja oddaljenost točk od profila:</source><translation>&amp;Greatest distance of points from the section:</translation></message>
<message><source>Odmik točke terena</source><translation>Offset of a ground point</translation></message>
<message><source>&amp;Projiciran na linijo profila</source><translation>&amp;Projected onto the section line</translation></message>
<message><source>Razdalja &amp;od točke osi</source><translation>&amp;Distance from the point of the axis</translation></message>
</context>
</TS>
