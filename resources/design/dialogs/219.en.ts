<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog219</name>
<message><source>O programu</source><translation>About</translation></message>
<message><source>Vexo IXO</source><translation>Vexo IXO</translation></message>
<message><source>Projektiranje cest, železnic, regulacij in kanalov</source><translation>Design of roads, railways, river regulations and sewers</translation></message>
<message><source>Različica:</source><translation>Version:</translation></message>
<message><source>Podpora:</source><translation>Support:</translation></message>
</context>
</TS>
