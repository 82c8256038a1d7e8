<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>46</source><translation>The value entered is not valid.</translation></message>
</context>
</TS>
