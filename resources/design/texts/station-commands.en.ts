<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>49</source><translation>Distance from the axis</translation></message>
    <message><source>147</source><translation>
Pick an entity of the longitudinal profile: </translation></message>
    <message><source>148</source><translation>That entity belongs to no design object.</translation></message>
    <message><source>181</source><translation>That is no line of the road's body.</translation></message>
    <message><source>3986</source><translation>No.</translation></message>
    <message><source>3987</source><translation>Distance</translation></message>
    <message><source>3988</source><translation>Name</translation></message>
    <message><source>4157</source><translation>Station</translation></message>
    <message><source>33053</source><translation>The point doesn't lie beside the axis.</translation></message>
    <message><source>33054</source><translation>Station</translation></message>
    <message><source>33055</source><translation>Design level</translation></message>
    <message><source>33056</source><translation>Ground level</translation></message>
    <message><source>33058</source><translation>Cross-falls</translation></message>
    <message><source>33059</source><translation>Difference</translation></message>
    <message><source>33060</source><translation>Levels of the asphalt edges</translation></message>
    <message><source>50500</source><translation>
Pick a point [Station]: </translation></message>
    <message><source>50501</source><translation>
Pick the place of the new section [Station]: </translation></message>
    <message><source>50502</source><translation>Station _ Stacionaza</translation></message>
    <message><source>50503</source><translation>
Station: </translation></message>
    <message><source>50504</source><translation>
Pick a point: </translation></message>
    <message><source>50505</source><translation>
Name of the point: </translation></message>
    <message><source>50506</source><translation>
Pick a line of the road's body: </translation></message>
    <message><source>50507</source><translation>
Pick an additional axis or a polyline: </translation></message>
    <message><source>50508</source><translation>
Pick an additional grade line or a polyline: </translation></message>
    <message><source>50509</source><translation>That entity gives no line to follow.</translation></message>
    <message><source>50510</source><translation>Stored: %s</translation></message>
    <message><source>50512</source><translation>The point has no place on the axis.</translation></message>
    <message><source>50513</source><translation>Place of the label: </translation></message>
    <message><source>50514</source><translation>Delete _ Brisanje</translation></message>
    <message><source>50515</source><translation>Pick a table</translation></message>
</context>
</TS>
