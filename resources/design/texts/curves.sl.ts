<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50400</source><translation>T%d: prehodnici sta predolgi za lok in sta skrajšani na %.3f m in %.3f m.</translation></message>
    <message><source>50401</source><translation>T%d: med sosednjima krivinama za lok ni prostora.</translation></message>
    <message><source>50402</source><translation>Krivini T%d in T%d se prekrivata za %.3lf m.</translation></message>
    <message><source>50570</source><translation>Osnovno</translation></message>
    <message><source>50571</source><translation>Dodaj krivino</translation></message>
    <message><source>50572</source><translation>Izbriši krivino</translation></message>
    <message><source>50573</source><translation>Sprememba krivine</translation></message>
    <message><source>50574</source><translation>Sprememba tangente</translation></message>
    <message><source>50575</source><translation>Združitev krivin</translation></message>
    <message><source>50576</source><translation>
Med lokoma ni prostora za prehodnico: eden mora ležati znotraj drugega.</translation></message>
    <message><source>50578</source><translation>Zadnjo spremembo krivine lahko razveljavite z možnostjo Undo v urejevalniku osi (ruos) ali nivelete (ruvp).</translation></message>
    <message><source>50590</source><translation>Dodaj lom nivelete</translation></message>
    <message><source>50591</source><translation>Briši lom nivelete</translation></message>
    <message><source>50592</source><translation>Sprememba loma nivelete</translation></message>
    <message><source>50593</source><translation>zunaj osi</translation></message>
    <message><source>50403</source><translation>Krivina T%d sega čez T%d.</translation></message>
    <message><source>50404</source><translation>T%d: med premama ni prostora za ta polmer s temi prehodnicami. Krivina ostane, kakršna je bila.</translation></message>
    <message><source>50405</source><translation>T%d in T%d: nobena prema se ne dotika obeh lokov, zato ima os med njima lom. Z drugim polmerom se eden od njiju premakne tako, da se dotikata.</translation></message>
</context>
</TS>
