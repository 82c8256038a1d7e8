<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2098</name>
<message><source>Površine po prečnih profilih</source><translation>Areas by cross section</translation></message>
<message><source>Površine v m², dolžine (brežine, temeljna tla) v m.</source><translation>Areas in m², lengths (slopes, foundation) in m.</translation></message>
<message><source>Površina profila krat razdalja do naslednjega profila, v m³.
Dolžine (brežine, temeljna tla) dajo m².</source><translation>The section's area times the distance to the next section, in m³.
Lengths (slopes, foundation) give m².</translation></message>
<message><source>&amp;Ni upoštevano:</source><translation>&amp;Not counted:</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
</context>
</TS>
