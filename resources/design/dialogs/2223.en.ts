<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2223</name>
<message><source>Vrstica tabele</source><translation>Row of the table</translation></message>
<message><source>&amp;Naslov:</source><translation>&amp;Title:</translation></message>
<message><source>&amp;Sloj, brez predpone:</source><translation>&amp;Layer, without the prefix:</translation></message>
<message><source>Vrednost pod točko</source><translation>Value under a point</translation></message>
<message><source>&amp;Višina</source><translation>&amp;Height</translation></message>
<message><source>&amp;Odmik od osi</source><translation>&amp;Offset from the axis</translation></message>
<message><source>Stacionaža, od &amp;levega konca profila</source><translation>&amp;Station, from the left end of the section</translation></message>
<message><source>Točke</source><translation>Points</translation></message>
<message><source>Vse &amp;točke elementov</source><translation>&amp;All points of the elements</translation></message>
<message><source>&amp;Elementi...</source><translation>&amp;Elements...</translation></message>
<message><source>&amp;Izbrane točke</source><translation>&amp;Chosen points</translation></message>
<message><source>Izberi v &amp;risbi &lt;</source><translation>&amp;Pick in the drawing &lt;</translation></message>
<message><source>Velikosti na papirju</source><translation>Sizes on paper</translation></message>
<message><source>Višin&amp;a vrstice:</source><translation>&amp;Row height:</translation></message>
<message><source>Višina naslova:</source><translation>Title height:</translation></message>
<message><source>Višina vre&amp;dnosti:</source><translation>&amp;Value height:</translation></message>
</context>
</TS>
