<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2086</name>
<message><source>Zlaganje prečnih profilov</source><translation>Sheets of cross sections</translation></message>
<message><source>Profili</source><translation>Sections</translation></message>
<message><source>&amp;Vsi</source><translation>&amp;All</translation></message>
<message><source>Več &amp;listov</source><translation>&amp;Several sheets</translation></message>
<message><source>&amp;od zaporedne št.:</source><translation>&amp;from no.:</translation></message>
<message><source>Zadnji list se zapolni; prazno pomeni do konca</source><translation>The last sheet is filled up; empty means to the end</translation></message>
<message><source>&amp;do:</source><translation>&amp;to:</translation></message>
<message><source>&amp;En list</source><translation>&amp;One sheet</translation></message>
<message><source>od &amp;zaporedne št.:</source><translation>f&amp;rom no.:</translation></message>
<message><source>Razpored na listu</source><translation>Arrangement on the sheet</translation></message>
<message><source>&amp;Merilo 1:</source><translation>Sca&amp;le 1:</translation></message>
<message><source>Š&amp;tevilo vrst:</source><translation>&amp;Number of rows:</translation></message>
<message><source>Širina &amp;stolpca:</source><translation>&amp;Column width:</translation></message>
<message><source>Število ši&amp;rin lista:</source><translation>Sheet &amp;widths side by side:</translation></message>
<message><source>Veli&amp;kost lista...</source><translation>S&amp;heet size...</translation></message>
</context>
</TS>
