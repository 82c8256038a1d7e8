<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog4206</name>
<message><source>Shema dodatnega pasu</source><translation>Scheme of an additional lane</translation></message>
</context>
</TS>
