<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Sheet4999</name>
<message><source>Opis objekta</source><translation>Label along the axis</translation></message>
</context>
</TS>
