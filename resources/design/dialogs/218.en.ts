<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog218</name>
<message><source>Element 3D</source><translation>3D element</translation></message>
<message><source>Elementov 3D še ni mogoče dodajati.</source><translation>3D elements can't be added yet.</translation></message>
</context>
</TS>
