<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>4033</source><translation>Drain</translation></message>
    <message><source>4034</source><translation>Channel</translation></message>
    <message><source>4035</source><translation>Ditch</translation></message>
    <message><source>4036</source><translation>Sewer</translation></message>
    <message><source>4037</source><translation>Kind</translation></message>
    <message><source>50600</source><translation>Height 1</translation></message>
    <message><source>50601</source><translation>Height 2</translation></message>
</context>
</TS>
