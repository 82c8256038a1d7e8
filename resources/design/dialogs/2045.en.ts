<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2045</name>
<message><source>Zapis vrednosti</source><translation>Number format</translation></message>
<message><source>Enota</source><translation>Unit</translation></message>
<message><source>Zapis</source><translation>Format</translation></message>
<message><source>Število &amp;decimalk:</source><translation>&amp;Decimals:</translation></message>
<message><source>&amp;Brez ničel na koncu</source><translation>Drop &amp;trailing zeros</translation></message>
<message><source>&amp;Cela števila brez decimalk</source><translation>&amp;Whole numbers without decimals</translation></message>
<message><source>&amp;Predpona:</source><translation>&amp;Prefix:</translation></message>
<message><source>P&amp;ripona:</source><translation>&amp;Suffix:</translation></message>
<message><source>Pri&amp;mer:</source><translation>S&amp;ample:</translation></message>
</context>
</TS>
