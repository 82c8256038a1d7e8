<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page302</name>
<message><source>Merilo</source><translation>Scale</translation></message>
<message><source>&amp;Merilo 1 :</source><translation>&amp;Scale 1 :</translation></message>
</context>
</TS>
