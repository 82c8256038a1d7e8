<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2022</name>
<message><source>&amp;Mapa</source><translation>&amp;Folder</translation></message>
<message><source>&amp;Nov odsek...</source><translation>&amp;New stretch...</translation></message>
</context>
</TS>
