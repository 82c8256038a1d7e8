<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>50400</source><translation>T%d: the transitions don't fit on the arc and were shortened to %.3f m and %.3f m.</translation></message>
    <message><source>50401</source><translation>T%d: there is no room for the arc between its neighbours.</translation></message>
    <message><source>50402</source><translation>The curves T%d and T%d overlap by %.3lf m.</translation></message>
    <message><source>50570</source><translation>Default</translation></message>
    <message><source>50571</source><translation>Add a curve</translation></message>
    <message><source>50572</source><translation>Delete a curve</translation></message>
    <message><source>50573</source><translation>Change a curve</translation></message>
    <message><source>50574</source><translation>Change a tangent</translation></message>
    <message><source>50575</source><translation>Join</translation></message>
    <message><source>50576</source><translation>
No transition fits between the two arcs: one has to lie inside the other.</translation></message>
    <message><source>50578</source><translation>The last change of a curve can be taken back by Undo in the editor of the axis (ruos) or of the grade line (ruvp).</translation></message>
    <message><source>50590</source><translation>Add an apex of the grade line</translation></message>
    <message><source>50591</source><translation>Delete an apex of the grade line</translation></message>
    <message><source>50592</source><translation>Change an apex of the grade line</translation></message>
    <message><source>50593</source><translation>beyond axis</translation></message>
    <message><source>50403</source><translation>The curve T%d reaches beyond T%d.</translation></message>
    <message><source>50404</source><translation>T%d: between the straights there is no room for this radius with these transitions. The curve stays as it was.</translation></message>
    <message><source>50405</source><translation>T%d and T%d: no straight touches both arcs, so the axis has a kink between them. With another radius, one of them moves to where they touch.</translation></message>
</context>
</TS>
