<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>4033</source><translation>Drenaža</translation></message>
    <message><source>4034</source><translation>Kanaleta</translation></message>
    <message><source>4035</source><translation>Jarek</translation></message>
    <message><source>4036</source><translation>Kanalizacija</translation></message>
    <message><source>4037</source><translation>Vrsta</translation></message>
    <message><source>50600</source><translation>Višina 1</translation></message>
    <message><source>50601</source><translation>Višina 2</translation></message>
</context>
</TS>
