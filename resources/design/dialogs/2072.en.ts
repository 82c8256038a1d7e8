<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2072</name>
<message><source>Izbira objekta</source><translation>Choose an object</translation></message>
</context>
</TS>
