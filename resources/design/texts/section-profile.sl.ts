<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>156</source><translation>Višina</translation></message>
    <message><source>157</source><translation>Odmik od osi</translation></message>
    <message><source>159</source><translation>To ni datoteka karakterističnega profila.</translation></message>
    <message><source>3978</source><translation>Stacionaža</translation></message>
    <message><source>53300</source><translation>Prečni profili, ki so zdaj zunaj osi: %d, prvi na %s. Kar ste v njih naredili, tam počaka.</translation></message>
    <message><source>53301</source><translation>Prečni profili, ki so se odmaknili od mesta, kjer ste jim spremenili teren: %d, prvi s %s. Upoštevajo teren, kakršen je zdaj.</translation></message>
    <message><source>53302</source><translation>Prečni profili brez kote gladine: %d, prvi na %s. Črta gladine jih izpusti: znova uvozite kote gladine.</translation></message>
    <message><source>53303</source><translation>Prečni profili, kjer kraj dna leži nad terenom: %d, prvi na %s. Nasip pod dnom tam ni upoštevan, brežina z oblogo pa je narisana le, če še doseže breg.</translation></message>
    <message><source>53304</source><translation>Novi prečni profili za odsekom, s katerega ste jih izbrisali: %d, prvi na %s. Količine zdaj zajemajo tudi ta odsek: če ni vaš, izbrišite še nove profile.</translation></message>
    <message><source>53305</source><translation>Novi prečni profili ob koncu tega, kar ste narisali: %d, prvi na %s. Količine to zdaj zajemajo le do polovice poti do njih: če sega dlje, to kopirajte vanje ali jih izbrišite.</translation></message>
    <message><source>53306</source><translation>Konci tega, kar ste narisali, ob katerih ni več sosednjega prečnega profila: %d, prvi na %s. Količine to zdaj zajemajo do polovice poti do naslednjega: če se konča prej, tam dodajte prečni profil.</translation></message>
</context>
</TS>
