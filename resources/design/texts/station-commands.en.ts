<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>49</source><translation>Distance from the axis</translation></message>
    <message><source>147</source><translation>
Pick an entity of the longitudinal profile:</translation></message>
    <message><source>148</source><translation>That entity belongs to no design object.</translation></message>
    <message><source>181</source><translation>That is no line of the road's body.</translation></message>
    <message><source>3986</source><translation>No.</translation></message>
    <message><source>3987</source><translation>Distance</translation></message>
    <message><source>3988</source><translation>Name</translation></message>
    <message><source>4157</source><translation>Station</translation></message>
    <message><source>33053</source><translation>The point doesn't lie beside the axis.</translation></message>
    <message><source>33054</source><translation>Station</translation></message>
    <message><source>33055</source><translation>Grade line height</translation></message>
    <message><source>33056</source><translation>Terrain height</translation></message>
    <message><source>33058</source><translation>Cross-falls</translation></message>
    <message><source>33059</source><translation>Difference</translation></message>
    <message><source>33060</source><translation>Heights of the pavement edges</translation></message>
</context>
</TS>
