<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog5002</name>
<message><source>Nastavitve prometne opreme</source><translation>Traffic equipment settings</translation></message>
<message><source>Znaki in talne označbe</source><translation>Signs and road marks</translation></message>
<message><source>&amp;Sloj:</source><translation>&amp;Layer:</translation></message>
<message><source>&amp;Faktor velikosti:</source><translation>&amp;Scale factor:</translation></message>
<message><source>Višina napisov v naravi</source><translation>Height of texts on the ground</translation></message>
<message><source>S&amp;tacionaža stebra:</source><translation>Station &amp;of a post:</translation></message>
<message><source>&amp;Ime znaka:</source><translation>&amp;Name of a sign:</translation></message>
</context>
</TS>
