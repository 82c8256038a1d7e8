<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2039</name>
<message><source>Opisi objektov ob osi</source><translation>Labels along the axis</translation></message>
<message><source>&amp;Nov...</source><translation>&amp;New...</translation></message>
<message><source>&amp;Uredi...</source><translation>&amp;Edit...</translation></message>
<message><source>&amp;Kopiraj...</source><translation>&amp;Copy...</translation></message>
<message><source>Iz&amp;briši</source><translation>&amp;Delete</translation></message>
</context>
</TS>
