<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2043</name>
<message><source>Sloji situacije</source><translation>Plan layers</translation></message>
<message><source>&amp;Predpona vseh slojev:</source><translation>&amp;Prefix of all layers:</translation></message>
<message><source>Sloji</source><translation>Layers</translation></message>
<message><source>&amp;Tangente:</source><translation>&amp;Tangents:</translation></message>
<message><source>&amp;Os:</source><translation>&amp;Axis:</translation></message>
<message><source>T&amp;emena:</source><translation>Ap&amp;exes:</translation></message>
<message><source>Opi&amp;si krivin:</source><translation>&amp;Curve labels:</translation></message>
<message><source>&amp;Hektometri:</source><translation>&amp;Hectometres:</translation></message>
<message><source>&amp;Kilometri:</source><translation>&amp;Kilometres:</translation></message>
<message><source>Z&amp;akoličba:</source><translation>&amp;Stake-out:</translation></message>
<message><source>&amp;Rezultirajoči nakloni:</source><translation>&amp;Resultant slopes:</translation></message>
</context>
</TS>
