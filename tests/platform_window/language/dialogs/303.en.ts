<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog303</name>
<message><source>Seznam</source><translation>List</translation></message>
<message><source>&amp;Dodaj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
