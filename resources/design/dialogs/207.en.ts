<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog207</name>
<message><source>Tipi elementov</source><translation>Element types</translation></message>
</context>
</TS>
