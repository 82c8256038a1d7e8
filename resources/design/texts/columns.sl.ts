<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>3977</source><translation>Ime</translation></message>
    <message><source>3983</source><translation>Višina</translation></message>
    <message><source>3992</source><translation>Opis</translation></message>
    <message><source>4177</source><translation>Št.</translation></message>
</context>
</TS>
