<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2040</name>
<message><source>Osnovno</source><translation>General</translation></message>
<message><source>&amp;Ime:</source><translation>N&amp;ame:</translation></message>
<message><source>&amp;Opis:</source><translation>&amp;Description:</translation></message>
<message><source>Položaj</source><translation>Position</translation></message>
<message><source>&amp;S stacionažo</source><translation>By s&amp;tation</translation></message>
<message><source>St&amp;acionaža:</source><translation>&amp;Station:</translation></message>
<message><source>O&amp;b spremembi osi obdrži stacionažo</source><translation>&amp;Keep the station when the axis changes</translation></message>
<message><source>S &amp;točko</source><translation>By p&amp;oint</translation></message>
<message><source>Izberi &amp;v risbi &lt;</source><translation>&amp;Pick in the drawing &lt;</translation></message>
</context>
</TS>
