<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>115</source><translation>Zakoličbene točke</translation></message>
    <message><source>116</source><translation>Št.</translation></message>
    <message><source>51120</source><translation>Oznake, ki v situaciji nimajo prostora in so skrite: %d. V večjem merilu je prostora več.</translation></message>
    <message><source>51126</source><translation>Med njimi so vaši objekti ob osi: %s.</translation></message>
</context>
</TS>
