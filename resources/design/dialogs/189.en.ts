<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page189</name>
<message><source>Tabela profila</source><translation>Profile table</translation></message>
<message><source>&amp;Urejaj vrstice tabele pod vzdolžnim profilom</source><translation>&amp;Edit the rows of the table under the profile</translation></message>
<message><source>D&amp;odaj...</source><translation>&amp;Add...</translation></message>
<message><source>U&amp;redi...</source><translation>Edi&amp;t...</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
<message><source>&amp;Gor</source><translation>&amp;Up</translation></message>
<message><source>Do&amp;l</source><translation>D&amp;own</translation></message>
</context>
</TS>
