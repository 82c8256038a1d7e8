<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2048</name>
<message><source>Situacija</source><translation>Plan</translation></message>
<message><source>Risba</source><translation>Drawing</translation></message>
<message><source>&amp;Merilo 1:</source><translation>&amp;Scale 1:</translation></message>
<message><source>&amp;Opisi krivin</source><translation>&amp;Curve labels</translation></message>
<message><source>Oznake &amp;terena vzdolžnega profila</source><translation>&amp;Terrain labels of the longitudinal profile</translation></message>
<message><source>Oznake terena &amp;prečnih profilov</source><translation>Terrain &amp;labels of the cross sections</translation></message>
<message><source>Nova krivina</source><translation>New curve</translation></message>
<message><source>&amp;Radij:</source><translation>&amp;Radius:</translation></message>
<message><source>Do&amp;lžina prehodnice:</source><translation>Tr&amp;ansition length:</translation></message>
<message><source>Bloki</source><translation>Blocks</translation></message>
<message><source>Opis &amp;krivine...</source><translation>C&amp;urve label...</translation></message>
<message><source>Ozn&amp;aka prečnega profila...</source><translation>Cr&amp;oss-section label...</translation></message>
<message><source>Opis &amp;stacionaže levo...</source><translation>Station lab&amp;el, left...</translation></message>
<message><source>Opis sta&amp;cionaže desno...</source><translation>Station label, rig&amp;ht...</translation></message>
</context>
</TS>
