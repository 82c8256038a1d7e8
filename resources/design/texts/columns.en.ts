<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>3977</source><translation>Name</translation></message>
    <message><source>3983</source><translation>Height</translation></message>
    <message><source>3992</source><translation>Description</translation></message>
    <message><source>4177</source><translation>No.</translation></message>
</context>
</TS>
