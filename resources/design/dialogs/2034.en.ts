<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2034</name>
<message><source>Mejna oddaljenost</source><translation>Distance limit</translation></message>
<message><source>&amp;Označi točke, ki so osi bližje kot:</source><translation>&amp;Mark points nearer to the axis than:</translation></message>
</context>
</TS>
