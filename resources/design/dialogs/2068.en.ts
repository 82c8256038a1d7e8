<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2068</name>
<message><source>Osnovno</source><translation>Basic</translation></message>
<message><source>Proga</source><translation>Line</translation></message>
<message><source>&amp;Računska hitrost:</source><translation>&amp;Design speed:</translation></message>
<message><source>&amp;Lom nivelete brez zaokrožitve do:</source><translation>No &amp;vertical curve for a change of grade up to:</translation></message>
<message><source>Stacionaža in številčenje</source><translation>Stationing and numbering</translation></message>
<message><source>Začetna &amp;stacionaža:</source><translation>&amp;Station at the start:</translation></message>
<message><source>Številka &amp;prvega prečnega profila:</source><translation>Number &amp;of the first cross section:</translation></message>
<message><source>Številka prve &amp;krivine:</source><translation>Number of &amp;the first curve:</translation></message>
</context>
</TS>
