<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl">
<context>
    <name>texts</name>
    <message>
        <source>102</source>
        <translation>Pokaži točko</translation>
    </message>
    <message>
        <source>103</source>
        <translation>Le v slovenščini</translation>
    </message>
</context>
</TS>
