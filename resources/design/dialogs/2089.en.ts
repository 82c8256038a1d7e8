<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2089</name>
<message><source>Dodatne osi in nivelete</source><translation>Additional axes and grade lines</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
</context>
</TS>
