<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50800</source><translation>Najprej izberite objekt v paleti projekta (ukaz RUVI).</translation></message>
    <message><source>50801</source><translation>Ukaz ni na voljo za vrsto objekta "%s".</translation></message>
    <message><source>50802</source><translation>IXO Projekt</translation></message>
    <message><source>50803</source><translation>IXO - konstante precnih profilov</translation></message>
</context>
</TS>
