<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2200</name>
<message><source>Elementi in točke prečnega profila</source><translation>Elements and points of the cross section</translation></message>
<message><source>&amp;Izberi</source><translation>&amp;Choose</translation></message>
<message><source>Iz&amp;briši...</source><translation>&amp;Delete...</translation></message>
</context>
</TS>
