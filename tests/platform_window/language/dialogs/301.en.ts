<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page301</name>
<message><source>Osnovno</source><translation>Basics</translation></message>
<message><source>&amp;Hitrost:</source><translation>&amp;Speed:</translation></message>
<message><source>&amp;Sloj:</source><translation>&amp;Layer:</translation></message>
</context>
</TS>
