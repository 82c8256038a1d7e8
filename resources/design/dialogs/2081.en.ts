<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2081</name>
<message><source>Teren vzdolžnega profila</source><translation>Terrain line of the profile</translation></message>
<message><source>&amp;Odstrani izbrane</source><translation>&amp;Remove selected</translation></message>
<message><source>&amp;Počisti</source><translation>&amp;Clear</translation></message>
<message><source>&amp;Uvozi...</source><translation>&amp;Import...</translation></message>
<message><source>Viri točk</source><translation>Sources of points</translation></message>
<message><source>&amp;Višine s površine na vsakih</source><translation>&amp;Heights from the surface every</translation></message>
<message><source>&amp;Točke terena, od osi oddaljene do</source><translation>&amp;Terrain points near the axis, within</translation></message>
<message><source>Odstranjene točke ostanejo &amp;izločene</source><translation>&amp;Keep removed points out</translation></message>
<message><source>Upo&amp;rabi</source><translation>&amp;Apply</translation></message>
</context>
</TS>
