<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50200</source><translation>Os je daljša od %.0lf km: preverite koordinate temen. Do takrat ne dobi prečnih profilov na interval, vzorcev terena in oznak stacionaže.</translation></message>
    <message><source>50201</source><translation>Niveleta je daljša od %.0lf km: preverite stacionaže in višine lomov.</translation></message>
</context>
</TS>
