<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2222</name>
<message><source>Tabela pod prečnimi profili</source><translation>Table under the cross sections</translation></message>
<message><source>&amp;Urejaj vrstice tabele</source><translation>&amp;Edit the rows of the table</translation></message>
<message><source>&amp;Nova...</source><translation>&amp;New...</translation></message>
<message><source>U&amp;redi...</source><translation>Edi&amp;t...</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
<message><source>&amp;Gor</source><translation>&amp;Up</translation></message>
<message><source>&amp;Dol</source><translation>D&amp;own</translation></message>
</context>
</TS>
