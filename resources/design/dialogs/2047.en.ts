<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2047</name>
<message><source>Atributi</source><translation>Attributes</translation></message>
<message><source>D&amp;odaj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Uredi...</source><translation>&amp;Edit...</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
</context>
</TS>
