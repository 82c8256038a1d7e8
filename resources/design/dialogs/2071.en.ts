<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2071</name>
<message><source>Prečni profili</source><translation>Cross sections</translation></message>
<message><source>&amp;Prikaži sosednje tire v prečnih profilih</source><translation>&amp;Show neighbouring tracks in the cross sections</translation></message>
<message><source>Dod&amp;aj...</source><translation>&amp;Add...</translation></message>
<message><source>&amp;Odstrani</source><translation>&amp;Remove</translation></message>
<message><source>&amp;Riši površine</source><translation>&amp;Draw the areas</translation></message>
</context>
</TS>
