<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50200</source><translation>The axis is longer than %.0lf km: check the coordinates of its apexes. Until then it gets no sections at intervals, no ground samples and no station marks.</translation></message>
    <message><source>50201</source><translation>The grade line is longer than %.0lf km: check the stations and heights of its breaks.</translation></message>
</context>
</TS>
