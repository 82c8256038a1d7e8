<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>3980</source><translation>Nastavitve</translation></message>
    <message><source>3981</source><translation>Vsebina</translation></message>
    <message><source>3982</source><translation>Naslov</translation></message>
    <message><source>3984</source><translation>Višina naslova</translation></message>
    <message><source>3985</source><translation>Višina vrednosti</translation></message>
    <message><source>4001</source><translation>Metri</translation></message>
    <message><source>4002</source><translation>Kilometri</translation></message>
    <message><source>4003</source><translation>Kilometri + metri</translation></message>
    <message><source>4004</source><translation>Promili</translation></message>
    <message><source>4005</source><translation>Odstotki</translation></message>
    <message><source>4006</source><translation>Goni</translation></message>
    <message><source>4007</source><translation>Stopinje</translation></message>
    <message><source>4154</source><translation>Okoli notranjega roba</translation></message>
    <message><source>4176</source><translation>Enote in zapis števil</translation></message>
    <message><source>4204</source><translation>Obe vozišči okoli osi ceste</translation></message>
    <message><source>4205</source><translation>Okoli notranjih robov, s padcem navzven</translation></message>
    <message><source>52000</source><translation>Okoli sredine vozišča</translation></message>
</context>
</TS>
