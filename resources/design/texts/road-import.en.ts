<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51400</source><translation>
Lines passed over: %d, the first: "%s". Numbers need a decimal point (312.45), and blanks between the columns.</translation></message>
</context>
</TS>
