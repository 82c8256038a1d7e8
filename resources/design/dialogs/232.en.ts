<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Panel232</name>
<message><source>&amp;Osveži narisane prečne profile</source><translation>&amp;Redraw the drawn sections</translation></message>
</context>
</TS>
