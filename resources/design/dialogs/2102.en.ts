<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2102</name>
<message><source>Rezultirajoči nakloni</source><translation>Resultant slopes</translation></message>
<message><source>Puščice</source><translation>Arrows</translation></message>
<message><source>&amp;Riši rezultirajoče naklone</source><translation>&amp;Draw the resultant slopes</translation></message>
<message><source>&amp;V obstoječih prečnih profilih</source><translation>&amp;At the existing cross sections</translation></message>
<message><source>&amp;Dodaj profile s korakom</source><translation>Add sections by &amp;the step</translation></message>
<message><source>&amp;Korak:</source><translation>&amp;Step:</translation></message>
<message><source>&amp;Faktor velikosti:</source><translation>Size &amp;factor:</translation></message>
<message><source>Meji naklona</source><translation>Limits of the slope</translation></message>
<message><source>&amp;Spodnja:</source><translation>&amp;Lower:</translation></message>
<message><source>&amp;Zgornja:</source><translation>&amp;Upper:</translation></message>
<message><source>Barve</source><translation>Colours</translation></message>
<message><source>&amp;Pod spodnjo mejo:</source><translation>&amp;Below the lower limit:</translation></message>
<message><source>&amp;Izberi...</source><translation>&amp;Choose...</translation></message>
<message><source>&amp;Med mejama:</source><translation>B&amp;etween the limits:</translation></message>
<message><source>Iz&amp;beri...</source><translation>C&amp;hoose...</translation></message>
<message><source>&amp;Nad zgornjo mejo:</source><translation>Ab&amp;ove the upper limit:</translation></message>
<message><source>Izb&amp;eri...</source><translation>Choose...</translation></message>
<message><source>Drugi niz barv</source><translation>Second set of colours</translation></message>
<message><source>P&amp;od spodnjo mejo:</source><translation>Belo&amp;w the lower limit:</translation></message>
<message><source>Izberi...</source><translation>Choose...</translation></message>
<message><source>Med mej&amp;ama:</source><translation>Betwee&amp;n the limits:</translation></message>
<message><source>Nad zgornjo mejo:</source><translation>Abo&amp;ve the upper limit:</translation></message>
</context>
</TS>
