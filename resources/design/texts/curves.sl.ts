<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50400</source><translation>T%d: prehodnici sta predolgi za lok in sta skrajšani na %.3f m in %.3f m.</translation></message>
    <message><source>50401</source><translation>T%d: med sosednjima krivinama za lok ni prostora.</translation></message>
    <message><source>50402</source><translation>Krivini T%d in T%d se prekrivata.</translation></message>
</context>
</TS>
