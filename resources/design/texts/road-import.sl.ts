<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51400</source><translation>
Izpuščenih vrstic: %d, prva: »%s«. Števila morajo imeti decimalno piko (312.45), stolpce pa ločujejo presledki.</translation></message>
</context>
</TS>
