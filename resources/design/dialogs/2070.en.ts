<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2070</name>
<message><source>Temena nivelete</source><translation>Apexes of the grade line</translation></message>
<message><source>&amp;Dvojni klik odpre teme:</source><translation>&amp;A double click opens an apex:</translation></message>
<message><source>&amp;Novo...</source><translation>&amp;New...</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
