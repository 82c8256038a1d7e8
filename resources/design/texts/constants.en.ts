<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>4178</source><translation>Slope</translation></message>
    <message><source>4179</source><translation>Berm width</translation></message>
    <message><source>4180</source><translation>Berm fall</translation></message>
    <message><source>53000</source><translation>The axis has no such station.</translation></message>
    <message><source>53001</source><translation>A stretch must not overlap another one of this folder.</translation></message>
    <message><source>53002</source><translation>The stretch ends before it begins.</translation></message>
    <message><source>53003</source><translation>Stretch %s keeps its own value: %s %s</translation></message>
    <message><source>53011</source><translation>Value</translation></message>
    <message><source>53012</source><translation>Breaks...</translation></message>
</context>
</TS>
