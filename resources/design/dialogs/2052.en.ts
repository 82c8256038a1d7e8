<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2052</name>
<message><source>Vzdolžni profil</source><translation>Profile</translation></message>
<message><source>Risba</source><translation>Drawing</translation></message>
<message><source>&amp;Merilo dolžin 1:</source><translation>&amp;Scale of lengths 1:</translation></message>
<message><source>M&amp;erilo višin 1:</source><translation>Scale of &amp;heights 1:</translation></message>
<message><source>&amp;Radij nove zaokrožitve:</source><translation>&amp;Radius of a new vertical curve:</translation></message>
<message><source>&amp;Prostor pod profilom:</source><translation>&amp;Margin below the profile:</translation></message>
<message><source>Pr&amp;ostor nad profilom:</source><translation>Margin above &amp;the profile:</translation></message>
<message><source>&amp;Blok opisa temena...</source><translation>Block of the apex &amp;label...</translation></message>
<message><source>Oznake prečnih sklonov v tabeli</source><translation>Cross-fall marks in the table</translation></message>
<message><source>&amp;V vseh točkah</source><translation>&amp;At all points</translation></message>
<message><source>&amp;Le kjer se sklon spremeni</source><translation>&amp;Only where the cross-fall changes</translation></message>
<message><source>&amp;Tudi vmes, na največ</source><translation>Also &amp;in between, at most every</translation></message>
<message><source>Pro&amp;stor za besedilo:</source><translation>&amp;Gap for the text:</translation></message>
<message><source>enot risbe</source><translation>drawing units</translation></message>
</context>
</TS>
