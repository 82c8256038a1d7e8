<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page6100</name>
<message><source>Geometrija</source><translation>Geometry</translation></message>
<message><source>Teme in lok</source><translation>Apex and arc</translation></message>
<message><source>&amp;Teme x:</source><translation>&amp;Apex x:</translation></message>
<message><source>Teme &amp;y:</source><translation>Apex &amp;y:</translation></message>
<message><source>&amp;Radij:</source><translation>&amp;Radius:</translation></message>
<message><source>Vhodna prehodnica</source><translation>Entry transition</translation></message>
<message><source>Dolžina &amp;L</source><translation>&amp;Length L</translation></message>
<message><source>&amp;Parameter A</source><translation>&amp;Parameter A</translation></message>
<message><source>Izhodna prehodnica</source><translation>Exit transition</translation></message>
<message><source>D&amp;olžina L</source><translation>Lengt&amp;h L</translation></message>
<message><source>Parameter &amp;A</source><translation>Para&amp;meter A</translation></message>
<message><source>Razširitev vozišča</source><translation>Widening of the carriageway</translation></message>
<message><source>Notranji ro&amp;b:</source><translation>&amp;Inner edge:</translation></message>
<message><source>Z&amp;unanji rob:</source><translation>&amp;Outer edge:</translation></message>
<message><source>Kjer ni prehodnice, razširitev naraste na svoji dolžini:</source><translation>Without a transition the widening grows over a run of its own:</translation></message>
<message><source>Prehod na &amp;vhodu:</source><translation>Run at &amp;the entry:</translation></message>
<message><source>Prehod na &amp;izhodu:</source><translation>Run at the &amp;exit:</translation></message>
<message><source>&amp;Krivina : prema:</source><translation>&amp;Curve : straight:</translation></message>
<message><source>Krivina : pr&amp;ema:</source><translation>Curve : &amp;straight:</translation></message>
</context>
</TS>
