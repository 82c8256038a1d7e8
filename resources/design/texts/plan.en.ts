<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>115</source><translation>Stake-out points</translation></message>
    <message><source>116</source><translation>No.</translation></message>
    <message><source>51120</source><translation>Labels that have found no room in the plan and are hidden: %d. A larger scale has room for more.</translation></message>
    <message><source>51126</source><translation>Among them are your objects along the axis: %s.</translation></message>
</context>
</TS>
