<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2077</name>
<message><source>Dodatni pas</source><translation>Additional lane</translation></message>
<message><source>Pas</source><translation>Lane</translation></message>
<message><source>&amp;Stacionaža začetka:</source><translation>&amp;Station of the start:</translation></message>
<message><source>Širina &amp;B:</source><translation>&amp;Width B:</translation></message>
<message><source>&amp;Prečni sklon vozišča</source><translation>&amp;Cross-fall of the carriageway</translation></message>
<message><source>&amp;Lastni prečni sklon, + se dviga navzven:</source><translation>&amp;Own cross-fall, + rises outwards:</translation></message>
<message><source>Dolžine</source><translation>Lengths</translation></message>
<message><source>&amp;Razširitev L1:</source><translation>&amp;Entry taper L1:</translation></message>
<message><source>P&amp;olna širina L2:</source><translation>&amp;Full width L2:</translation></message>
<message><source>Zožit&amp;ev L3:</source><translation>Exit taper &amp;L3:</translation></message>
<message><source>Zaokrožitve vogalov</source><translation>Rounding of the corners</translation></message>
<message><source>Vogal 1</source><translation>Corner 1</translation></message>
<message><source>R&amp;adij</source><translation>&amp;Radius</translation></message>
<message><source>&amp;Tangenta</source><translation>&amp;Tangent</translation></message>
<message><source>Vogal 2</source><translation>Corner 2</translation></message>
<message><source>Ra&amp;dij</source><translation>R&amp;adius</translation></message>
<message><source>Ta&amp;ngenta</source><translation>Ta&amp;ngent</translation></message>
<message><source>Vogal 3</source><translation>Corner 3</translation></message>
<message><source>Radij</source><translation>Ra&amp;dius</translation></message>
<message><source>Tangenta</source><translation>Tangent</translation></message>
<message><source>Vogal 4</source><translation>Corner 4</translation></message>
<message><source>Radij</source><comment>1</comment><translation>Radi&amp;us</translation></message>
<message><source>&amp;Shema</source><translation>Sc&amp;heme</translation></message>
</context>
</TS>
