<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog208</name>
<message><source>Karakteristični profili</source><translation>Characteristic profiles</translation></message>
<message><source>&amp;Uporabljeni v tem prečnem profilu:</source><translation>&amp;Used in this cross section:</translation></message>
<message><source>&amp;Odstrani</source><translation>&amp;Remove</translation></message>
<message><source>&amp;Shrani ta profil...</source><translation>&amp;Save this section...</translation></message>
<message><source>&amp;Na voljo v objektu:</source><translation>&amp;Available in the object:</translation></message>
<message><source>&amp;Dodaj v profil</source><translation>Add &amp;to the section</translation></message>
<message><source>Naloži &amp;iz datoteke...</source><translation>&amp;Load from a file...</translation></message>
</context>
</TS>
