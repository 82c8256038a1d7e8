<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2075</name>
<message><source>Trup</source><translation>Body</translation></message>
<message><source>Trup v situaciji</source><translation>The body in plan</translation></message>
<message><source>&amp;Razširitve sledijo spremembam osi</source><translation>&amp;Widenings follow changes of the axis</translation></message>
<message><source>Črte &amp;in šrafure brežin in jarkov</source><translation>&amp;Lines and hatching of slopes and ditches</translation></message>
<message><source>R&amp;azmik šrafure:</source><translation>&amp;Spacing of the hatching:</translation></message>
<message><source>&amp;Oznake zakoličbenih točk</source><translation>Stake-out &amp;marks</translation></message>
<message><source>&amp;Višina ob številki točke</source><translation>&amp;Height beside the mark's number</translation></message>
<message><source>Številka prve &amp;točke:</source><translation>Number of &amp;the first mark:</translation></message>
<message><source>R&amp;ezultirajoči nakloni</source><translation>&amp;Resultant slopes</translation></message>
<message><source>Sloji</source><translation>Layers</translation></message>
<message><source>Šra&amp;fura:</source><translation>H&amp;atching:</translation></message>
<message><source>Z&amp;unanji rob:</source><translation>&amp;Outer edge:</translation></message>
<message><source>&amp;Jarek:</source><translation>&amp;Ditch:</translation></message>
<message><source>&amp;Berma:</source><translation>Berm:</translation></message>
<message><source>Brežina:</source><translation>Slope:</translation></message>
<message><source>Rob &amp;ceste:</source><translation>Road &amp;edge:</translation></message>
<message><source>&amp;Koritnica in mulda:</source><translation>&amp;Gutter:</translation></message>
<message><source>&amp;Pločnik:</source><translation>Sidewal&amp;k:</translation></message>
</context>
</TS>
