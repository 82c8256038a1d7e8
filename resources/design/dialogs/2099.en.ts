<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2099</name>
<message><source>Skupne količine</source><translation>Total quantities</translation></message>
<message><source>Povprečje površin sosednjih profilov krat razdalja med njima, v m³.
Dolžine (brežine, temeljna tla) dajo m².</source><translation>The mean area of neighbouring sections times the distance between them, in m³.
Lengths (slopes, foundation) give m².</translation></message>
<message><source>&amp;Ni upoštevano:</source><translation>&amp;Not counted:</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
