<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50520</source><translation>Left edge</translation></message>
    <message><source>50521</source><translation>Right edge</translation></message>
    <message><source>50530</source><translation>Section name</translation></message>
    <message><source>50531</source><translation>Section station</translation></message>
    <message><source>50532</source><translation>Ground level at the section</translation></message>
    <message><source>50533</source><translation>Design level at the section</translation></message>
    <message><source>50534</source><translation>Design level above ground at the section</translation></message>
    <message><source>50535</source><translation>Formation level</translation></message>
    <message><source>50536</source><translation>Horizontal geometry</translation></message>
    <message><source>50537</source><translation>Grades</translation></message>
    <message><source>50538</source><translation>Superelevation</translation></message>
    <message><source>50539</source><translation>Cross-falls</translation></message>
    <message><source>50540</source><translation>Distance between sections</translation></message>
    <message><source>50541</source><translation>Section station 2</translation></message>
    <message><source>50542</source><translation>Section station in kilometres</translation></message>
    <message><source>50543</source><translation>Left asphalt edge (point 2)</translation></message>
    <message><source>50544</source><translation>Left asphalt edge (point 4)</translation></message>
    <message><source>50545</source><translation>Left asphalt edge (point 6)</translation></message>
    <message><source>50546</source><translation>Right asphalt edge (point 3)</translation></message>
    <message><source>50547</source><translation>Right asphalt edge (point 5)</translation></message>
    <message><source>50548</source><translation>Right asphalt edge (point 7)</translation></message>
    <message><source>50549</source><translation>Station</translation></message>
    <message><source>50550</source><translation>Ground level</translation></message>
    <message><source>50551</source><translation>Design level</translation></message>
    <message><source>50552</source><translation>Water level</translation></message>
</context>
</TS>
