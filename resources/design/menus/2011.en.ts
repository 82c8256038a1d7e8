<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2011</name>
<message><source>&amp;Cesta</source><translation>&amp;Road</translation></message>
<message><source>&amp;Preračunaj in izriši</source><translation>&amp;Recalculate and redraw</translation></message>
<message><source>&amp;Izbriši risbo objekta</source><translation>&amp;Erase the object's drawing</translation></message>
<message><source>&amp;Opisi objektov ob osi...</source><translation>&amp;Labels along the axis...</translation></message>
<message><source>&amp;Dodatne osi in nivelete...</source><translation>&amp;Additional axes and grade lines...</translation></message>
<message><source>&amp;Točke odmikov...</source><translation>Distance &amp;points...</translation></message>
<message><source>&amp;Nastavitve...</source><translation>&amp;Settings...</translation></message>
<message><source>&amp;Enote...</source><translation>&amp;Units...</translation></message>
<message><source>&amp;Kopiraj</source><translation>&amp;Copy</translation></message>
<message><source>Ž&amp;eleznica</source><translation>R&amp;ailway</translation></message>
<message><source>&amp;Kanal</source><translation>&amp;Sewer</translation></message>
<message><source>&amp;Os iz polilinije</source><translation>&amp;Axis from a polyline</translation></message>
<message><source>&amp;Izriši situacijo</source><translation>&amp;Draw the plan</translation></message>
<message><source>&amp;Pokaži situacijo</source><translation>&amp;Zoom to the plan</translation></message>
<message><source>Podatki &amp;na stacionaži</source><translation>&amp;Station information</translation></message>
<message><source>Izriši &amp;vzdolžni profil</source><translation>Draw &amp;the longitudinal profile</translation></message>
<message><source>Pok&amp;aži vzdolžni profil</source><translation>Zoom to the &amp;longitudinal profile</translation></message>
<message><source>Podatki na &amp;stacionaži</source><translation>Station &amp;information</translation></message>
<message><source>Pr&amp;eračunaj in izriši</source><translation>&amp;Recalculate and redraw</translation></message>
<message><source>Izbriši &amp;risbo objekta</source><translation>&amp;Erase the object's drawing</translation></message>
<message><source>&amp;Dodatne osi in nivelete...</source><comment>1</comment><translation>Additional axes and &amp;grade lines...</translation></message>
<message><source>&amp;Regulacija</source><translation>Ri&amp;ver regulation</translation></message>
<message><source>&amp;Preimenuj</source><translation>Re&amp;name</translation></message>
<message><source>Pre&amp;makni v</source><translation>&amp;Move to</translation></message>
<message><source>I&amp;zbriši</source><translation>&amp;Delete</translation></message>
</context>
</TS>
