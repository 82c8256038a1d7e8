<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2059</name>
<message><source>Zapis točk</source><translation>How the points are given</translation></message>
<message><source>Položaj</source><translation>Position</translation></message>
<message><source>&amp;Koordinati X in Y</source><translation>&amp;Coordinates X and Y</translation></message>
<message><source>&amp;Odmik od osi (+ je desno v smeri stacionaže)</source><translation>&amp;Offset from the axis (+ is right, facing rising stations)</translation></message>
<message><source>Odmik od &amp;prejšnje točke</source><translation>Offset from &amp;the previous point</translation></message>
<message><source>Višina</source><translation>Height</translation></message>
<message><source>Nadmorska &amp;višina</source><translation>&amp;Absolute height</translation></message>
<message><source>&amp;Glede na točko osi</source><translation>&amp;Relative to the point of the axis</translation></message>
<message><source>Glede na prejšnjo &amp;točko</source><translation>Relative to the &amp;previous point</translation></message>
<message><source>Odčitek na nivelirju v &amp;mm</source><translation>&amp;Level reading in mm</translation></message>
</context>
</TS>
