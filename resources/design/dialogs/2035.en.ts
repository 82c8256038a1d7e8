<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2035</name>
<message><source>Krivina in nadvišanje</source><translation>Curve and cant</translation></message>
<message><source>Teme in lok</source><translation>Apex and arc</translation></message>
<message><source>&amp;Teme x:</source><translation>&amp;Apex x:</translation></message>
<message><source>Teme &amp;y:</source><translation>Apex &amp;y:</translation></message>
<message><source>&amp;Radij:</source><translation>&amp;Radius:</translation></message>
<message><source>&amp;Nadvišanje:</source><translation>&amp;Cant:</translation></message>
<message><source>Vhodna prehodnica</source><translation>Entry transition</translation></message>
<message><source>&amp;Dolžina L:</source><translation>&amp;Length L:</translation></message>
<message><source>&amp;Klotoida</source><translation>Cl&amp;othoid</translation></message>
<message><source>Kubična &amp;parabola</source><translation>Cubic &amp;parabola</translation></message>
<message><source>Izhodna prehodnica</source><translation>Exit transition</translation></message>
<message><source>Dolžina &amp;L:</source><translation>L&amp;ength L:</translation></message>
<message><source>Kl&amp;otoida</source><translation>Clo&amp;thoid</translation></message>
<message><source>K&amp;ubična parabola</source><translation>C&amp;ubic parabola</translation></message>
</context>
</TS>
