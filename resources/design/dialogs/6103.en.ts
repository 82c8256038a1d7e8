<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog6103</name>
<message><source>Vijačenje v premi</source><translation>Superelevation run on the straight</translation></message>
<message><source>&amp;Spremeni prečni sklon v premi za krivino</source><translation>&amp;Change the cross-fall on the straight after the curve</translation></message>
<message><source>&amp;Začetek za koncem krivine:</source><translation>&amp;Begins after the curve's end at:</translation></message>
<message><source>&amp;Novi prečni sklon:</source><translation>&amp;New cross-fall:</translation></message>
<message><source>&amp;Dolžina vijačenja:</source><translation>&amp;Length of the run:</translation></message>
</context>
</TS>
