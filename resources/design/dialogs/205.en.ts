<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog205</name>
<message><source>Izvor elementov prečnega profila</source><translation>Where the section's elements come from</translation></message>
<message><source>&amp;Iz karakterističnih profilov:</source><translation>&amp;From characteristic profiles:</translation></message>
<message><source>Iz &amp;lastnih predlog:</source><translation>From &amp;its own templates:</translation></message>
</context>
</TS>
