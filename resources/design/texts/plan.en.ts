<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>115</source><translation>Setting-out points</translation></message>
    <message><source>116</source><translation>No.</translation></message>
    <message><source>4192</source><translation>BS</translation></message>
    <message><source>4193</source><translation>ES</translation></message>
    <message><source>4194</source><translation>TS</translation></message>
    <message><source>4195</source><translation>TC</translation></message>
    <message><source>4196</source><translation>BC</translation></message>
    <message><source>4197</source><translation>EC</translation></message>
</context>
</TS>
