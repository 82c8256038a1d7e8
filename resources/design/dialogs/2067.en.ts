<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2067</name>
<message><source>Teme s kaskado</source><translation>Apex with a step</translation></message>
<message><source>Teme</source><translation>Apex</translation></message>
<message><source>&amp;Stacionaža:</source><translation>&amp;Station:</translation></message>
<message><source>&amp;Višina 1, pred kaskado:</source><translation>&amp;Height 1, before the step:</translation></message>
<message><source>Višina 2, &amp;za kaskado:</source><translation>Height 2, after &amp;the step:</translation></message>
<message><source>Naklon pred temenom:</source><translation>Grade before:</translation></message>
<message><source>Naklon za temenom:</source><translation>Grade after:</translation></message>
<message><source>Izračun temena</source><translation>Calculate the apex</translation></message>
<message><source>&amp;Ohrani stacionažo</source><translation>&amp;Keep the station</translation></message>
<message><source>O&amp;hrani višino</source><translation>K&amp;eep the height</translation></message>
<message><source>&amp;Po prejšnji tangenti</source><translation>&amp;Along the previous tangent</translation></message>
<message><source>Po &amp;naslednji tangenti</source><translation>Along the &amp;next tangent</translation></message>
<message><source>Premakni &amp;kaskado, ohrani oba naklona</source><translation>&amp;Move the step, keep both grades</translation></message>
<message><source>Višina 1 iz naklona pred &amp;temenom</source><translation>Height 1 &amp;from the grade before</translation></message>
<message><source>Višin&amp;a 2 iz naklona za temenom</source><translation>Height 2 from the &amp;grade after</translation></message>
<message><source>P. Naklon: naklon pred temenom; N. Naklon: naklon za njim.</source><translation>What is to have the value below once the apex has moved.</translation></message>
<message><source>Pogoj:</source><translation>&amp;Condition:</translation></message>
<message><source>V&amp;rednost:</source><translation>&amp;Value:</translation></message>
<message><source>&amp;Izračunaj</source><translation>Ca&amp;lculate</translation></message>
</context>
</TS>
