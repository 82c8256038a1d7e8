<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message>
        <source>102</source>
        <translation>Show a point</translation>
    </message>
</context>
</TS>
