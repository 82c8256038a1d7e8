<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2049</name>
<message><source>Odvodnjavanje</source><translation>Drainage</translation></message>
<message><source>Levo</source><translation>Left</translation></message>
<message><source>Dvojni klik pokaže temena nivelete.</source><translation>A double click lists the apexes of the grade line.</translation></message>
<message><source>&amp;Dodaj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Uredi niveleto</source><translation>&amp;Edit grade line</translation></message>
<message><source>Nar&amp;iši</source><translation>&amp;Draw</translation></message>
<message><source>I&amp;zbriši</source><translation>De&amp;lete</translation></message>
<message><source>Desno</source><translation>Right</translation></message>
<message><source>D&amp;odaj...</source><translation>Add...</translation></message>
<message><source>Uredi &amp;niveleto</source><translation>Edit &amp;grade line</translation></message>
<message><source>Na&amp;riši</source><translation>D&amp;raw</translation></message>
<message><source>Iz&amp;briši</source><translation>Dele&amp;te</translation></message>
</context>
</TS>
