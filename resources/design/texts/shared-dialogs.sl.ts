<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>182</source><translation>Vrsta</translation></message>
    <message><source>183</source><translation>Dodatna os</translation></message>
    <message><source>184</source><translation>Dodatna niveleta</translation></message>
    <message><source>185</source><translation>Ime</translation></message>
    <message><source>186</source><translation>Točka</translation></message>
    <message><source>187</source><translation>Tip elementa</translation></message>
    <message><source>3994</source><translation>Oznaka</translation></message>
    <message><source>3995</source><translation>Podatek</translation></message>
    <message><source>52001</source><translation>Izberite vrsto podatka.</translation></message>
</context>
</TS>
