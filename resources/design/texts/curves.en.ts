<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50400</source><translation>T%d: the transitions don't fit on the arc and were shortened to %.3f m and %.3f m.</translation></message>
    <message><source>50401</source><translation>T%d: there is no room for the arc between its neighbours.</translation></message>
    <message><source>50402</source><translation>The curves T%d and T%d overlap.</translation></message>
</context>
</TS>
