<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>2300</source><translation>Nastavitve proge</translation></message>
    <message><source>2303</source><translation>Izbrani objekt ni železniška proga.</translation></message>
    <message><source>2304</source><translation>Med stacionažama %s in %s imajo prečni profili še nadvišanje s svojega seznama. Od nadvišanja krivine se razlikuje do %.0lf mm. Spremenite ga z uvozom novega seznama.</translation></message>
</context>
</TS>
