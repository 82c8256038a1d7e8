<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- The names that surfaces and groups of points get by themselves, as the English program shows them. -->
<TS version="2.1" language="en">
<context>
    <name>names</name>
    <message><source>Teren</source><translation>Terrain</translation></message>
    <message><source>Teren 2</source><translation>Terrain 2</translation></message>
    <message><source>Calculated Points - Intersections</source><translation>Calculated points: crossings</translation></message>
    <message><source>Calculated Points - Triangulation</source><translation>Calculated points: triangulation</translation></message>
    <message><source>Points - Imported</source><translation>Imported points</translation></message>
    <message><source>Points - Manually added</source><translation>Points added by hand</translation></message>
    <message><source>Points - from dwg entities</source><translation>Points from the drawing</translation></message>
    <message><source>Points - from blocks in dwg</source><translation>Points from blocks</translation></message>
    <message><source>Points - read from files</source><translation>Points from files</translation></message>
    <message><source>Points - old version projects</source><translation>Points of old projects</translation></message>
    <message><source>Line constraints from DWG</source><translation>Break lines from the drawing</translation></message>
    <message><source>Lines non-constraints from DWG</source><translation>Other lines from the drawing</translation></message>
    <message><source>Lines from older version projects</source><translation>Lines of old projects</translation></message>
    <message><source>Lines - Imported from Cross Section</source><translation>Lines from cross sections</translation></message>
    <message><source>User</source><translation>Own</translation></message>
    <message><source>Tocke - Presecisca</source><translation>Calculated points: crossings</translation></message>
    <message><source>Tocke - DMR izracunane</source><translation>Calculated points: triangulation</translation></message>
    <message><source>Tocke - Import</source><translation>Imported points</translation></message>
    <message><source>Rocno dodane tocke</source><translation>Points added by hand</translation></message>
    <message><source>Tocke iz DWG</source><translation>Points from the drawing</translation></message>
    <message><source>Tocke iz blokov</source><translation>Points from blocks</translation></message>
    <message><source>Tocke iz datoteke</source><translation>Points from files</translation></message>
    <message><source>Tocke - Stari projekti</source><translation>Points of old projects</translation></message>
    <message><source>Nizi constraint</source><translation>Break lines from the drawing</translation></message>
    <message><source>Nizi Tock iz DWG</source><translation>Other lines from the drawing</translation></message>
    <message><source>Nizi tock - Stari projekti</source><translation>Lines of old projects</translation></message>
    <message><source>Nizi Tock - Precni Import</source><translation>Lines from cross sections</translation></message>
</context>
</TS>
