<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2094</name>
<message><source>Sloji profila</source><translation>Profile layers</translation></message>
<message><source>&amp;Predpona vseh slojev:</source><translation>&amp;Prefix of all layers:</translation></message>
<message><source>Sloji</source><translation>Layers</translation></message>
<message><source>&amp;Tangente:</source><translation>&amp;Tangents:</translation></message>
<message><source>Ni&amp;veleta:</source><translation>&amp;Grade line:</translation></message>
<message><source>&amp;Opisi temen:</source><translation>&amp;Apex labels:</translation></message>
<message><source>T&amp;eren:</source><translation>T&amp;errain:</translation></message>
</context>
</TS>
