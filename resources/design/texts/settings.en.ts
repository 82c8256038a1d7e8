<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>3980</source><translation>Settings</translation></message>
    <message><source>3981</source><translation>Content</translation></message>
    <message><source>3982</source><translation>Title</translation></message>
    <message><source>3984</source><translation>Title height</translation></message>
    <message><source>3985</source><translation>Value height</translation></message>
    <message><source>4001</source><translation>Metres</translation></message>
    <message><source>4002</source><translation>Kilometres</translation></message>
    <message><source>4003</source><translation>Kilometres + metres</translation></message>
    <message><source>4004</source><translation>Per mille</translation></message>
    <message><source>4005</source><translation>Percent</translation></message>
    <message><source>4006</source><translation>Gon</translation></message>
    <message><source>4007</source><translation>Degrees</translation></message>
    <message><source>4154</source><translation>About the inner edge</translation></message>
    <message><source>4176</source><translation>Units and number formats</translation></message>
    <message><source>4204</source><translation>Both carriageways about the road's axis</translation></message>
    <message><source>4205</source><translation>About the inner edges, falling outwards</translation></message>
    <message><source>52000</source><translation>About the centre of the carriageway</translation></message>
</context>
</TS>
