<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>36</source><translation>Datoteke ni mogoče odpreti.</translation></message>
    <message><source>37</source><translation>Pisanje v datoteko ni uspelo.</translation></message>
    <message><source>38</source><translation>To ni datoteka delovnega prostora.</translation></message>
    <message><source>39</source><translation>Branje datoteke ni uspelo.</translation></message>
    <message><source>40</source><translation>Delovni prostor ni bil shranjen.</translation></message>
    <message><source>33191</source><translation>Delovni prostor je bil spremenjen. Ga želite shraniti?</translation></message>
    <message><source>50560</source><translation>Projekt ni shranjen. Ga shranim?</translation></message>
    <message><source>50561</source><translation>Nov delovni prostor</translation></message>
    <message><source>50562</source><translation>Delovni prostor je shranjen: %s</translation></message>
    <message><source>50563</source><translation>Datoteko je zapisala novejša različica programa.</translation></message>
    <message><source>50564</source><translation>Datoteka je v stari različici, ki je ni več mogoče prebrati.</translation></message>
    <message><source>50565</source><translation>Kopije ni mogoče shraniti na disk: prilepite jo, preden zaprete program.</translation></message>
    <message><source>50566</source><translation>
Objekti, ki jih risba prikazuje, v delovnem prostoru pa jih ni: %d. Risba in delovni prostor morda nista bila shranjena skupaj.</translation></message>
    <message><source>50567</source><translation>
Posneti prečni profili, ki so prišli zraven: %d. Tu ne oblikujejo terena med seboj: kjer naj jim sledi, njihov posnetek uvozite znova.</translation></message>
    <message><source>50568</source><translation>
Sosednji tiri, ki niso prišli zraven: %d. Kopirajte še nje in jih v nastavitvah proge znova dodajte.</translation></message>
</context>
</TS>
