<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog300</name>
<message><source>Cesta</source><translation>Road</translation></message>
<message><source>Osnovno</source><translation>Basics</translation></message>
<message><source>&amp;Naziv:</source><translation>&amp;Name:</translation></message>
<message><source>&amp;Hitrost:</source><translation>&amp;Speed:</translation></message>
<message><source>Š&amp;tevilo pasov:</source><translation>&amp;Lanes:</translation></message>
<message><source>&amp;Vijačenje:</source><translation>&amp;Rotation:</translation></message>
<message><source>Stacionaža</source><translation>Station</translation></message>
<message><source>&amp;Brez zamika</source><translation>No &amp;offset</translation></message>
<message><source>&amp;Z zamikom</source><translation>&amp;With offset</translation></message>
<message><source>Risba</source><translation>Drawing</translation></message>
<message><source>&amp;Oznake</source><translation>L&amp;abels</translation></message>
<message><source>&amp;Pokaži</source><translation>&amp;Pick</translation></message>
</context>
</TS>
