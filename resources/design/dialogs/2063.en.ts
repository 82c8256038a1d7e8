<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2063</name>
<message><source>Vsebina stolpca</source><translation>Content of the column</translation></message>
</context>
</TS>
