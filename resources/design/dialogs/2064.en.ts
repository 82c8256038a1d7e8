<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2064</name>
<message><source>Zakoličba osi</source><translation>Stake-out of the axis</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
