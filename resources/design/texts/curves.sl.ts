<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50400</source><translation>T%d: prehodnici sta predolgi za lok in sta skrajšani na %.3f m in %.3f m.</translation></message>
    <message><source>50401</source><translation>T%d: med sosednjima krivinama za lok ni prostora.</translation></message>
    <message><source>50402</source><translation>Krivini T%d in T%d se prekrivata.</translation></message>
    <message><source>50570</source><translation>Default</translation></message>
    <message><source>50571</source><translation>Dodaj Krivino</translation></message>
    <message><source>50572</source><translation>Brisi Krivino</translation></message>
    <message><source>50573</source><translation>Sprememba Krivine</translation></message>
    <message><source>50574</source><translation>Sprememba Tangente</translation></message>
    <message><source>50575</source><translation>Slok</translation></message>
    <message><source>50576</source><translation>
'c_RuMnKlotoidaMath::KlotoidaIteriraj_Delna' -&gt; Napaka iteracije delne klotoide</translation></message>
    <message><source>50577</source><translation>
Najdel rezultat (iter=%d) (p) CalcLs=%.6lf ptest-p=%.6lf!</translation></message>
    <message><source>50578</source><translation>Zadnjo spremembo krivine lahko razveljavite z možnostjo Undo v urejevalniku osi (ruos) ali nivelete (ruvp).</translation></message>
    <message><source>50590</source><translation>Dodaj lom nivelete</translation></message>
    <message><source>50591</source><translation>Briši lom nivelete</translation></message>
    <message><source>50592</source><translation>Sprememba loma nivelete</translation></message>
    <message><source>50593</source><translation>za koncem osi</translation></message>
</context>
</TS>
