<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2050</name>
<message><source>Nov objekt odvodnjavanja</source><translation>New drainage object</translation></message>
<message><source>&amp;Ime:</source><translation>&amp;Name:</translation></message>
<message><source>Vrsta</source><translation>Kind</translation></message>
<message><source>&amp;Drenaža</source><translation>&amp;Drain</translation></message>
<message><source>&amp;Jarek</source><translation>Di&amp;tch</translation></message>
<message><source>&amp;Kanalizacija</source><translation>&amp;Sewer</translation></message>
</context>
</TS>
