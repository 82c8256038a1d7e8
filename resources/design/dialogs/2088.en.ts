<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Sheet2088</name>
<message><source>Definicija bloka</source><translation>Block definition</translation></message>
</context>
</TS>
