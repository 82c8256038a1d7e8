<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog204</name>
<message><source>Elementi prečnega profila</source><translation>Elements of the cross section</translation></message>
</context>
</TS>
