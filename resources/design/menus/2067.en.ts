<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2067</name>
<message><source>&amp;Odsek</source><translation>&amp;Stretch</translation></message>
<message><source>&amp;Uredi odsek...</source><translation>&amp;Edit stretch...</translation></message>
<message><source>&amp;Izbriši odsek</source><translation>&amp;Delete stretch</translation></message>
</context>
</TS>
