<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>4178</source><translation>Naklon</translation></message>
    <message><source>4179</source><translation>Širina berme</translation></message>
    <message><source>4180</source><translation>Naklon berme</translation></message>
    <message><source>53000</source><translation>Te stacionaže ni na osi.</translation></message>
    <message><source>53001</source><translation>Odsek se ne sme prekrivati z drugim odsekom te mape.</translation></message>
    <message><source>53002</source><translation>Konec odseka je pred njegovim začetkom.</translation></message>
    <message><source>53003</source><translation>Odsek %s ohrani svojo vrednost: %s %s</translation></message>
    <message><source>53011</source><translation>Vrednost</translation></message>
    <message><source>53012</source><translation>Lomi...</translation></message>
</context>
</TS>
