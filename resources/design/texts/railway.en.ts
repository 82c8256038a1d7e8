<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>2300</source><translation>Railway settings</translation></message>
    <message><source>2303</source><translation>The chosen object isn't a railway.</translation></message>
    <message><source>2304</source><translation>Between stations %s and %s, cross sections keep the cant of their list. It differs from the curve's by up to %.0lf mm. Import a new list to change it.</translation></message>
</context>
</TS>
