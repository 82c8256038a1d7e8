<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>0</source><translation>No error.</translation></message>
    <message><source>1</source><translation>Something went wrong with the file.</translation></message>
    <message><source>2</source><translation>The file doesn't exist.</translation></message>
    <message><source>3</source><translation>The path of the file isn't valid.</translation></message>
    <message><source>5</source><translation>Access to the file is denied.</translation></message>
    <message><source>6</source><translation>The file is damaged.</translation></message>
    <message><source>13</source><translation>The disk is full.</translation></message>
    <message><source>14</source><translation>The file ends too early.</translation></message>
</context>
</TS>
