<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog212</name>
<message><source>Karakteristični profil</source><translation>Characteristic profile</translation></message>
<message><source>&amp;Ime:</source><translation>&amp;Name:</translation></message>
</context>
</TS>
