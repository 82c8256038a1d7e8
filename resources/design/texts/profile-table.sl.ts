<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50520</source><translation>Levi rob</translation></message>
    <message><source>50521</source><translation>Desni rob</translation></message>
    <message><source>50530</source><translation>Ime profila</translation></message>
    <message><source>50531</source><translation>Stacionaza Profila</translation></message>
    <message><source>50532</source><translation>Visina Zemina Profila</translation></message>
    <message><source>50533</source><translation>Visina Nivelete Profila</translation></message>
    <message><source>50534</source><translation>Razlika Zemin-Profil</translation></message>
    <message><source>50535</source><translation>Visina Planuma</translation></message>
    <message><source>50536</source><translation>Smeri</translation></message>
    <message><source>50537</source><translation>Skloni</translation></message>
    <message><source>50538</source><translation>Vijacenje</translation></message>
    <message><source>50539</source><translation>Precni skloni</translation></message>
    <message><source>50540</source><translation>Oddaljenost profila</translation></message>
    <message><source>50541</source><translation>Stacionaza Profila 2</translation></message>
    <message><source>50542</source><translation>Stacionaza Profila Kilometri</translation></message>
    <message><source>50543</source><translation>Levi rob asfalta (tocka 2)</translation></message>
    <message><source>50544</source><translation>Levi rob asfalta (tocka 4)</translation></message>
    <message><source>50545</source><translation>Levi rob asfalta (tocka 6)</translation></message>
    <message><source>50546</source><translation>Desni rob asfalta (tocka 3)</translation></message>
    <message><source>50547</source><translation>Desni rob asfalta (tocka 5)</translation></message>
    <message><source>50548</source><translation>Desni rob asfalta (tocka 7)</translation></message>
    <message><source>50549</source><translation>Stacionaza</translation></message>
    <message><source>50550</source><translation>Visina Zemina</translation></message>
    <message><source>50551</source><translation>Visina Nivelete</translation></message>
    <message><source>50552</source><translation>Kota Gladine</translation></message>
</context>
</TS>
