<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2044</name>
<message><source>Os in niveleta</source><translation>Alignment</translation></message>
<message><source>&amp;Stacionaža:</source><translation>&amp;Station:</translation></message>
<message><source>Spr&amp;emeni...</source><translation>&amp;Change...</translation></message>
<message><source>&amp;Radij:</source><translation>&amp;Radius:</translation></message>
<message><source>Spre&amp;meni...</source><translation>C&amp;hange...</translation></message>
<message><source>&amp;Kot:</source><translation>&amp;Angle:</translation></message>
<message><source>Spremeni...</source><translation>Chang&amp;e...</translation></message>
<message><source>N&amp;aklon:</source><translation>&amp;Grade:</translation></message>
<message><source>Spremeni...</source><comment>1</comment><translation>Change...</translation></message>
<message><source>Dolžina &amp;prehodnice:</source><translation>&amp;Transition length:</translation></message>
</context>
</TS>
