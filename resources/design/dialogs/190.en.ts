<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog190</name>
<message><source>Vrstica tabele</source><translation>Row of the table</translation></message>
<message><source>&amp;Vsebina:</source><translation>&amp;Content:</translation></message>
<message><source>&amp;Naslov:</source><translation>&amp;Title:</translation></message>
<message><source>&amp;Sloj, brez predpone:</source><translation>&amp;Layer, without the prefix:</translation></message>
<message><source>Velikosti na papirju</source><translation>Sizes on paper</translation></message>
<message><source>Višin&amp;a vrstice:</source><translation>&amp;Row height:</translation></message>
<message><source>Višina nas&amp;lova:</source><translation>Title &amp;height:</translation></message>
<message><source>Višina v&amp;rednosti:</source><translation>&amp;Value height:</translation></message>
</context>
</TS>
