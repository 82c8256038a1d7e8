<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>182</source><translation>Kind</translation></message>
    <message><source>183</source><translation>Additional axis</translation></message>
    <message><source>184</source><translation>Additional grade line</translation></message>
    <message><source>185</source><translation>Name</translation></message>
    <message><source>186</source><translation>Point</translation></message>
    <message><source>187</source><translation>Element type</translation></message>
    <message><source>3994</source><translation>Tag</translation></message>
    <message><source>3995</source><translation>Data</translation></message>
    <message><source>52001</source><translation>Select Data Type</translation></message>
</context>
</TS>
