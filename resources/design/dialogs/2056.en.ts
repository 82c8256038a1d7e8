<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page2056</name>
<message><source>Kako je zapisana izmera prečnih profilov?</source><translation>How is the survey of the cross sections written?</translation></message>
<message><source>&amp;Točke s koordinatami; točke z istim imenom tvorijo profil</source><translation>&amp;Points with coordinates; those of one name make a section</translation></message>
<message><source>&amp;Po skupinah: glava profila, za njo njegove točke</source><translation>&amp;In groups: a section's header line, then its points</translation></message>
</context>
</TS>
