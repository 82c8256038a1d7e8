<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2069</name>
<message><source>Teren v vzdolžnem profilu</source><translation>Ground of the longitudinal profile</translation></message>
<message><source>&amp;Ostane, kot je</source><translation>&amp;Stays as it is</translation></message>
<message><source>Ostane, &amp;kot ga da površina terena</source><translation>Stays &amp;as the terrain's surface gives it</translation></message>
<message><source>Dobi &amp;višino iz glave vsake skupine</source><translation>&amp;Gets the height from each header line</translation></message>
</context>
</TS>
