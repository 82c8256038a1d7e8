<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2012</name>
<message><source>&amp;Delovni prostor</source><translation>&amp;Workspace</translation></message>
<message><source>&amp;Nov projekt</source><translation>&amp;New project</translation></message>
</context>
</TS>
