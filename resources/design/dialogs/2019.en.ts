<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2019</name>
<message><source>Teme nivelete</source><translation>Apex of the grade line</translation></message>
<message><source>Teme</source><translation>Apex</translation></message>
<message><source>&amp;Stacionaža:</source><translation>&amp;Station:</translation></message>
<message><source>&amp;Višina:</source><translation>&amp;Height:</translation></message>
<message><source>&amp;Radij zaokrožitve:</source><translation>&amp;Radius of the vertical curve:</translation></message>
<message><source>Naklon pred temenom:</source><translation>Grade before:</translation></message>
<message><source>Naklon za temenom:</source><translation>Grade after:</translation></message>
<message><source>Izračun temena</source><translation>Calculate the apex</translation></message>
<message><source>&amp;Ohrani stacionažo</source><translation>&amp;Keep the station</translation></message>
<message><source>O&amp;hrani višino</source><translation>Keep &amp;the height</translation></message>
<message><source>&amp;Po prejšnji tangenti</source><translation>&amp;Along the previous tangent</translation></message>
<message><source>Po &amp;naslednji tangenti</source><translation>Along the &amp;next tangent</translation></message>
<message><source>P. Naklon: naklon pred temenom; N. Naklon: naklon za njim.</source><translation>What is to have the value below once the apex has moved.</translation></message>
<message><source>Pogoj:</source><translation>&amp;Condition:</translation></message>
<message><source>Vr&amp;ednost:</source><translation>&amp;Value:</translation></message>
<message><source>&amp;Izračunaj</source><translation>Ca&amp;lculate</translation></message>
</context>
</TS>
