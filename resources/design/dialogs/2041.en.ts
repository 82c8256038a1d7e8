<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2041</name>
<message><source>Bloki</source><translation>Blocks</translation></message>
<message><source>&amp;Blok v situaciji...</source><translation>Block &amp;in the plan...</translation></message>
<message><source>Blok &amp;v vzdolžnem profilu...</source><translation>Block in &amp;the profile...</translation></message>
</context>
</TS>
