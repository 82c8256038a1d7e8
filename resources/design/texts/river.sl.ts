<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>12</source><translation>Kota dna</translation></message>
    <message><source>24</source><translation>Kota gladine</translation></message>
    <message><source>125</source><translation>Izbrani objekt ni regulacija vodotoka.</translation></message>
    <message><source>52700</source><translation>Levi Desni _ Levi Desni</translation></message>
    <message><source>52701</source><translation>
Breg, gledano v smeri stacionaže [Levi/Desni]: </translation></message>
    <message><source>52702</source><translation>Dodaj Briši _ Dodaj Brisi</translation></message>
    <message><source>52703</source><translation>
Točke brega [Dodaj/Briši]: </translation></message>
    <message><source>52704</source><translation>Iz brega odstranjenih točk: %d</translation></message>
    <message><source>52705</source><translation>%s: %d točk bregov ohranja višine izmere, ki je ni več v terenu.</translation></message>
    <message><source>52706</source><translation>%s: bregova izgubita %d točk. Spet bosta potekala skoznje, ko bodo izmerjene znova, z istimi imeni ali na istih mestih.</translation></message>
    <message><source>52710</source><translation>V datoteki ni profilov, ki ležijo onkraj koncev osi: %s</translation></message>
    <message><source>52711</source><translation>Nobena točka korita ni označena za izvoz: datoteka vsebuje samo teren.</translation></message>
    <message><source>52712</source><translation>Pozor: v teh profilih manjkajo točke, označene za izvoz: %s</translation></message>
    <message><source>52713</source><translation>Pozor: ti profili so brez terena: %s</translation></message>
    <message><source>52714</source><translation>Pozor: ti profili so brez položaja bregov, ker jih breg ne prečka: %s</translation></message>
    <message><source>52715</source><translation>Opozorilo: dno pada v smeri naraščajočih stacionaž, v datoteki pa voda teče proti začetku osi. Os znova položite od izliva navzgor.</translation></message>
    <message><source>52716</source><translation>Pozor: v teh profilih ima korito vogale, ki niso označeni za izvoz in jih v datoteki ni: %s</translation></message>
    <message><source>52717</source><translation>Pozor: ti profili v situaciji sekajo druge, zato hidravlični račun zemljišče tam šteje dvakrat: %s</translation></message>
    <message><source>52718</source><translation>Pozor: v teh profilih ležita oba bregova na isti strani korita: %s. Če se je os premaknila, bregova izberite znova.</translation></message>
    <message><source>52719</source><translation>Pozor: v teh profilih stoji breg v dnu korita ali na izkopani brežini: %s. Če je korito zdaj širše ali premaknjeno, bregova izberite znova.</translation></message>
    <message><source>52720</source><translation>Datoteka '%s' je poškodovana v vrstici %d. Gladine ostanejo nespremenjene.</translation></message>
    <message><source>52721</source><translation>Datoteka '%s' nima gladine za noben prečni profil te regulacije.%s</translation></message>
    <message><source>52722</source><translation>Gladina je uvožena v %d od %d prečnih profilov. Vidna bo ob naslednjem izrisu.</translation></message>
    <message><source>52723</source><translation>Ti profili so brez gladine, ker je v datoteki ni: %s</translation></message>
    <message><source>52724</source><translation>Gladine so od prve od %d visokih vod v datoteki%s. Za drugo izvozite iz hidravličnega programa samo njo.</translation></message>
    <message><source>52725</source><translation>Pozor: v datoteki ti profili ležijo drugje, zato so gladine lahko napačne: %s. Če se je os po izvozu spremenila, jo znova izvozite in izračunajte.</translation></message>
    <message><source>52726</source><translation>Pozor: hidravlični program krajša imena in '%s' imenuje enako. Preverite, da so gladine od te regulacije.</translation></message>
    <message><source>52727</source><translation> Ima jih za %s, ta pa bi bila %s.</translation></message>
    <message><source>52730</source><translation>Datoteke '%s' ni mogoče odpreti za pisanje.</translation></message>
    <message><source>52731</source><translation>Datoteke '%s' ni mogoče odpreti za branje.</translation></message>
    <message><source>52732</source><translation>Izvoz v datoteko HEC je končan.</translation></message>
</context>
</TS>
