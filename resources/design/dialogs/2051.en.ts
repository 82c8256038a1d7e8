<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2051</name>
<message><source>Temena nivelete</source><translation>Apexes of the grade line</translation></message>
</context>
</TS>
