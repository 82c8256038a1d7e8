<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2073</name>
<message><source>Pisani vzdolžni profil proge</source><translation>Longitudinal profile of the railway as a table</translation></message>
<message><source>&amp;Ni zanesljivo:</source><translation>&amp;Uncertain:</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
