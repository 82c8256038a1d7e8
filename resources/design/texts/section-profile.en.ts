<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>156</source><translation>Height</translation></message>
    <message><source>157</source><translation>Offset from the axis</translation></message>
    <message><source>159</source><translation>This is not a typical cross section file.</translation></message>
    <message><source>3978</source><translation>Station</translation></message>
</context>
</TS>
