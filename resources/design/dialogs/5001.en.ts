<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog5001</name>
<message><source>Pregled prometne opreme</source><translation>Traffic equipment overview</translation></message>
<message><source>&amp;Prometni znaki:</source><translation>&amp;Traffic signs:</translation></message>
<message><source>&amp;Talne označbe:</source><translation>&amp;Road marks:</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
