<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50520</source><translation>Levi rob</translation></message>
    <message><source>50521</source><translation>Desni rob</translation></message>
    <message><source>50530</source><translation>Ime profila</translation></message>
    <message><source>50531</source><translation>Stacionaža profila</translation></message>
    <message><source>50532</source><translation>Višina terena v profilu</translation></message>
    <message><source>50533</source><translation>Višina nivelete v profilu</translation></message>
    <message><source>50534</source><translation>Niveleta nad terenom v profilu</translation></message>
    <message><source>50535</source><translation>Višina planuma</translation></message>
    <message><source>50536</source><translation>Smeri</translation></message>
    <message><source>50537</source><translation>Skloni</translation></message>
    <message><source>50538</source><translation>Vijačenje</translation></message>
    <message><source>50539</source><translation>Prečni skloni</translation></message>
    <message><source>50540</source><translation>Oddaljenost profila</translation></message>
    <message><source>50541</source><translation>Stacionaža profila 2</translation></message>
    <message><source>50542</source><translation>Stacionaža profila v kilometrih</translation></message>
    <message><source>50543</source><translation>Levi rob asfalta (točka 2)</translation></message>
    <message><source>50544</source><translation>Levi rob asfalta (točka 4)</translation></message>
    <message><source>50545</source><translation>Levi rob asfalta (točka 6)</translation></message>
    <message><source>50546</source><translation>Desni rob asfalta (točka 3)</translation></message>
    <message><source>50547</source><translation>Desni rob asfalta (točka 5)</translation></message>
    <message><source>50548</source><translation>Desni rob asfalta (točka 7)</translation></message>
    <message><source>50549</source><translation>Stacionaža</translation></message>
    <message><source>50550</source><translation>Višina terena</translation></message>
    <message><source>50551</source><translation>Višina nivelete</translation></message>
    <message><source>50552</source><translation>Kota gladine</translation></message>
</context>
</TS>
