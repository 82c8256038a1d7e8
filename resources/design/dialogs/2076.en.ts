<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2076</name>
<message><source>Dodatni pasovi</source><translation>Additional lanes</translation></message>
<message><source>Levo</source><translation>Left</translation></message>
<message><source>&amp;Dodaj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Uredi...</source><translation>&amp;Edit...</translation></message>
<message><source>&amp;Izbriši</source><translation>&amp;Delete</translation></message>
<message><source>Desno</source><translation>Right</translation></message>
<message><source>D&amp;odaj...</source><translation>Add...</translation></message>
<message><source>U&amp;redi...</source><translation>Edi&amp;t...</translation></message>
<message><source>I&amp;zbriši</source><translation>De&amp;lete</translation></message>
</context>
</TS>
