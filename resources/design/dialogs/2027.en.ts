<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2027</name>
<message><source>Oddaljenost točk od osi</source><translation>Distance of points from the axis</translation></message>
</context>
</TS>
