<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>46</source><translation>Vnesena vrednost ni veljavna.</translation></message>
</context>
</TS>
