<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2013</name>
<message><source>&amp;Mapa</source><translation>&amp;Folder</translation></message>
<message><source>&amp;Nov objekt...</source><translation>&amp;New object...</translation></message>
<message><source>Nova &amp;mapa</source><translation>New &amp;folder</translation></message>
<message><source>&amp;Prilepi objekt</source><translation>&amp;Paste object</translation></message>
<message><source>&amp;Preimenuj</source><translation>Re&amp;name</translation></message>
<message><source>I&amp;zbriši</source><translation>&amp;Delete</translation></message>
</context>
</TS>
