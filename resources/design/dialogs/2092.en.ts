<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog2092</name>
<message><source>Lomi brežine</source><translation>Slope breaks</translation></message>
<message><source>Stopnice brežine od ceste navzven. Vrstica velja, ko so izpolnjene vse štiri celice.</source><translation>The steps of the slope from the road outwards. A row counts when all four cells are filled.</translation></message>
</context>
</TS>
