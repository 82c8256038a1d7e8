<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>115</source><translation>Zakoličbene točke</translation></message>
    <message><source>116</source><translation>Št.</translation></message>
    <message><source>4192</source><translation>ZP</translation></message>
    <message><source>4193</source><translation>KP</translation></message>
    <message><source>4194</source><translation>ZPL</translation></message>
    <message><source>4195</source><translation>KPL</translation></message>
    <message><source>4196</source><translation>ZL</translation></message>
    <message><source>4197</source><translation>KL</translation></message>
</context>
</TS>
