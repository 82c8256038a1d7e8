<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu6000</name>
<message><source>&amp;Projektiranje</source><translation>&amp;Design</translation></message>
<message><source>&amp;Paleta projekta</source><translation>&amp;Project palette</translation></message>
<message><source>Paleta &amp;terena</source><translation>&amp;Terrain palette</translation></message>
<message><source>&amp;Nov delovni prostor</source><translation>&amp;New workspace</translation></message>
<message><source>&amp;Odpri delovni prostor...</source><translation>&amp;Open workspace...</translation></message>
<message><source>&amp;Shrani delovni prostor</source><translation>&amp;Save workspace</translation></message>
<message><source>S&amp;hrani delovni prostor kot...</source><translation>Save &amp;workspace as...</translation></message>
<message><source>&amp;Izriši trup v 3D</source><translation>&amp;Draw the body in 3D</translation></message>
<message><source>&amp;Veži linijo trupa na dodatno os</source><translation>&amp;Bind a body line to an additional axis</translation></message>
<message><source>Veži &amp;linijo trupa na dodatno niveleto</source><translation>Bind a body &amp;line to an additional grade line</translation></message>
<message><source>&amp;Dodaj točke terena v vzdolžni profil</source><translation>&amp;Add terrain points to a longitudinal profile</translation></message>
<message><source>Odst&amp;rani točke terena iz vzdolžnega profila</source><translation>&amp;Remove terrain points from a longitudinal profile</translation></message>
<message><source>&amp;Košarasta krivina med linijama</source><translation>Three-centred &amp;curve between two lines</translation></message>
<message><source>O progr&amp;amu...</source><translation>Abo&amp;ut...</translation></message>
</context>
</TS>
