<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2046</name>
<message><source>Blok</source><translation>Block</translation></message>
<message><source>&amp;Ime bloka:</source><translation>Bl&amp;ock name:</translation></message>
<message><source>Datoteka z &amp;risbo:</source><translation>&amp;Drawing file:</translation></message>
<message><source>&amp;Prebrskaj...</source><translation>B&amp;rowse...</translation></message>
<message><source>&amp;Sloj:</source><translation>&amp;Layer:</translation></message>
<message><source>Zasuk</source><translation>Rotation</translation></message>
<message><source>&amp;Kot:</source><translation>&amp;Angle:</translation></message>
<message><source>stopinj</source><translation>degrees</translation></message>
<message><source>S&amp;talen kot</source><translation>Fi&amp;xed angle</translation></message>
<message><source>Prištet smeri &amp;osi</source><translation>Added &amp;to the direction of the axis</translation></message>
<message><source>Velikost</source><translation>Size</translation></message>
<message><source>&amp;Faktor:</source><translation>Fa&amp;ctor:</translation></message>
<message><source>Prazno: velikost ni odvisna od merila risbe.</source><translation>Empty: the size doesn't depend on the scale of the drawing.</translation></message>
<message><source>Pri &amp;merilu 1:</source><translation>At the &amp;scale 1:</translation></message>
</context>
</TS>
