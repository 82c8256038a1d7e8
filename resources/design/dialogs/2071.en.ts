<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2071</name>
<message><source>Sosednji tiri</source><translation>Neighbouring tracks</translation></message>
<message><source>&amp;Prikaži sosednje tire v prečnih profilih</source><translation>&amp;Show neighbouring tracks in the cross sections</translation></message>
<message><source>Dod&amp;aj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Odstrani</source><translation>&amp;Remove</translation></message>
</context>
</TS>
