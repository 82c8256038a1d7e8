<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- The same, as the Slovenian program shows them. -->
<TS version="2.1" language="sl">
<context>
    <name>names</name>
    <message><source>Terrain</source><translation>Teren</translation></message>
    <message><source>Terrain 2</source><translation>Teren 2</translation></message>
    <message><source>Calculated Points - Intersections</source><translation>Izračunane točke: presečišča</translation></message>
    <message><source>Calculated Points - Triangulation</source><translation>Izračunane točke: triangulacija</translation></message>
    <message><source>Points - Imported</source><translation>Uvožene točke</translation></message>
    <message><source>Points - Manually added</source><translation>Ročno dodane točke</translation></message>
    <message><source>Points - from dwg entities</source><translation>Točke iz risbe</translation></message>
    <message><source>Points - from blocks in dwg</source><translation>Točke iz blokov</translation></message>
    <message><source>Points - read from files</source><translation>Točke iz datotek</translation></message>
    <message><source>Points - old version projects</source><translation>Točke starih projektov</translation></message>
    <message><source>Line constraints from DWG</source><translation>Prelomnice iz risbe</translation></message>
    <message><source>Lines non-constraints from DWG</source><translation>Druge linije iz risbe</translation></message>
    <message><source>Lines from older version projects</source><translation>Linije starih projektov</translation></message>
    <message><source>Lines - Imported from Cross Section</source><translation>Linije iz prečnih profilov</translation></message>
    <message><source>User</source><translation>Lastno</translation></message>
    <message><source>Tocke - Presecisca</source><translation>Izračunane točke: presečišča</translation></message>
    <message><source>Tocke - DMR izracunane</source><translation>Izračunane točke: triangulacija</translation></message>
    <message><source>Tocke - Import</source><translation>Uvožene točke</translation></message>
    <message><source>Rocno dodane tocke</source><translation>Ročno dodane točke</translation></message>
    <message><source>Tocke iz DWG</source><translation>Točke iz risbe</translation></message>
    <message><source>Tocke iz blokov</source><translation>Točke iz blokov</translation></message>
    <message><source>Tocke iz datoteke</source><translation>Točke iz datotek</translation></message>
    <message><source>Tocke - Stari projekti</source><translation>Točke starih projektov</translation></message>
    <message><source>Nizi constraint</source><translation>Prelomnice iz risbe</translation></message>
    <message><source>Nizi Tock iz DWG</source><translation>Druge linije iz risbe</translation></message>
    <message><source>Nizi tock - Stari projekti</source><translation>Linije starih projektov</translation></message>
    <message><source>Nizi Tock - Precni Import</source><translation>Linije iz prečnih profilov</translation></message>
</context>
</TS>
