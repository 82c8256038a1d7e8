<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>Meni</name>
    <message>
        <source>Zbirka</source>
        <translation>Collection</translation>
    </message>
    <message>
        <source>Površina</source>
        <translation>Surface</translation>
    </message>
    <message>
        <source>Uvozi</source>
        <translation>Import</translation>
    </message>
    <message>
        <source>Nova površina</source>
        <translation>New surface</translation>
    </message>
    <message>
        <source>Iz datoteke</source>
        <translation>From a file</translation>
    </message>
    <message>
        <source>Nariši</source>
        <translation>Draw</translation>
    </message>
</context>
<context>
    <name>Povrsina</name>
    <message>
        <source>Površina</source>
        <translation>Surface</translation>
    </message>
    <message>
        <source>&amp;Ime</source>
        <translation>&amp;Name</translation>
    </message>
</context>
</TS>
