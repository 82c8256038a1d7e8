<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2078</name>
<message><source>Kako so podane točke terena?</source><translation>How are the ground points given?</translation></message>
<message><source>&amp;S koordinatami X, Y in Z</source><translation>By &amp;the coordinates X, Y and Z</translation></message>
<message><source>S stacionažo &amp;in višino</source><translation>By &amp;station and height</translation></message>
</context>
</TS>
