<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>0</source><translation>Ni napake.</translation></message>
    <message><source>1</source><translation>Pri delu z datoteko je prišlo do napake.</translation></message>
    <message><source>2</source><translation>Datoteke ni.</translation></message>
    <message><source>3</source><translation>Pot do datoteke ni veljavna.</translation></message>
    <message><source>5</source><translation>Dostop do datoteke ni dovoljen.</translation></message>
    <message><source>6</source><translation>Datoteka je poškodovana.</translation></message>
    <message><source>13</source><translation>Disk je poln.</translation></message>
    <message><source>14</source><translation>Datoteka se prezgodaj konča.</translation></message>
</context>
</TS>
