<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2090</name>
<message><source>Višine in koordinate</source><translation>Heights and coordinates</translation></message>
<message><source>&amp;Kota:</source><translation>&amp;Elevation:</translation></message>
<message><source>&amp;Spremeni...</source><translation>&amp;Change...</translation></message>
<message><source>&amp;Vrednosti v vzdolžnem profilu:</source><translation>&amp;Values in the profile:</translation></message>
<message><source>Sp&amp;remeni...</source><translation>C&amp;hange...</translation></message>
<message><source>K&amp;oordinata:</source><translation>C&amp;oordinate:</translation></message>
<message><source>Spr&amp;emeni...</source><translation>Ch&amp;ange...</translation></message>
</context>
</TS>
