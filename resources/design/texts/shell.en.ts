<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50800</source><translation>Select a design object in the project palette first (command RUVI).</translation></message>
    <message><source>50801</source><translation>The command doesn't apply to the kind of object that "%s" is.</translation></message>
    <message><source>50802</source><translation>IXO Project</translation></message>
    <message><source>50803</source><translation>IXO - cross-section constants</translation></message>
</context>
</TS>
