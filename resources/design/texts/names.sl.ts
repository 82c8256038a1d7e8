<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What a run in English has stored, as the Slovenian program shows it. -->
<TS version="2.1" language="sl">
<context>
    <name>names</name>
    <!-- Rows of the tables under the profile and the cross sections -->
    <message><source>Section</source><translation>Ime profila</translation></message>
    <message><source>Station</source><translation>Stacionaža</translation></message>
    <message><source>Ground level</source><translation>Kote terena</translation></message>
    <message><source>Design level</source><translation>Kote nivelete</translation></message>
    <message><source>Bed level</source><translation>Kota dna</translation></message>
    <message><source>Water level</source><translation>Kota gladine</translation></message>
    <message><source>Horizontal geometry</source><translation>Preme in krivine</translation></message>
    <message><source>Grades</source><translation>Vzdolžni nakloni</translation></message>
    <message><source>Superelevation</source><translation>Vijačenje</translation></message>
    <message><source>Cross-falls</source><translation>Prečni nagibi</translation></message>
    <message><source>Left asphalt edge</source><translation>Levi rob vozišča</translation></message>
    <message><source>Right asphalt edge</source><translation>Desni rob vozišča</translation></message>
    <message><source>Left pavement edge</source><translation>Levi rob vozišča</translation></message>
    <message><source>Right pavement edge</source><translation>Desni rob vozišča</translation></message>
    <!-- New projects and folders -->
    <message><source>New project</source><translation>Nov projekt</translation></message>
    <message><source>New folder</source><translation>Nova mapa</translation></message>
</context>
</TS>
