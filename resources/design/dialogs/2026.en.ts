<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2026</name>
<message><source>Osnovno</source><translation>Basic</translation></message>
<message><source>Vozišče</source><translation>Carriageway</translation></message>
<message><source>&amp;Računska hitrost:</source><translation>&amp;Design speed:</translation></message>
<message><source>Število voznih &amp;pasov:</source><translation>Number &amp;of lanes:</translation></message>
<message><source>Širin&amp;a voznega pasu:</source><translation>&amp;Lane width:</translation></message>
<message><source>Dve &amp;ločeni vozišči</source><translation>Dual &amp;carriageway</translation></message>
<message><source>&amp;Vijačenje:</source><translation>&amp;Superelevation turns:</translation></message>
<message><source>D&amp;odatna širina levo:</source><translation>&amp;Extra width, left:</translation></message>
<message><source>Doda&amp;tna širina desno:</source><translation>Extra &amp;width, right:</translation></message>
<message><source>Dodatni pasovi...</source><translation>&amp;Additional lanes...</translation></message>
<message><source>Stacionaža in številčenje</source><translation>Stationing and numbering</translation></message>
<message><source>Začetna &amp;stacionaža:</source><translation>Station at &amp;the start:</translation></message>
<message><source>Št&amp;evilka prvega prečnega profila:</source><translation>N&amp;umber of the first cross section:</translation></message>
<message><source>Številka prve &amp;krivine:</source><translation>Nu&amp;mber of the first curve:</translation></message>
</context>
</TS>
