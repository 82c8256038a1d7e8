<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2023</name>
<message><source>Odsek konstant</source><translation>Stretch of constants</translation></message>
<message><source>&amp;Od stacionaže:</source><translation>&amp;From station:</translation></message>
<message><source>&amp;Do stacionaže:</source><translation>&amp;To station:</translation></message>
</context>
</TS>
