<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2027</name>
<message><source>&amp;Točke</source><translation>&amp;Points</translation></message>
<message><source>&amp;Nova točka</source><translation>&amp;New point</translation></message>
<message><source>Iz&amp;briši izbrane</source><translation>&amp;Delete selected</translation></message>
<message><source>&amp;Nastavitve</source><translation>&amp;Settings</translation></message>
<message><source>&amp;Mejna oddaljenost...</source><translation>&amp;Distance limit...</translation></message>
<message><source>&amp;Razvrsti</source><translation>S&amp;ort</translation></message>
<message><source>&amp;Po stacionaži</source><translation>&amp;By station</translation></message>
<message><source>&amp;Naraščajoče</source><translation>&amp;Ascending</translation></message>
<message><source>&amp;Padajoče</source><translation>&amp;Descending</translation></message>
<message><source>Po &amp;oddaljenosti</source><translation>By &amp;distance</translation></message>
<message><source>Po &amp;imenu</source><translation>By &amp;name</translation></message>
</context>
</TS>
