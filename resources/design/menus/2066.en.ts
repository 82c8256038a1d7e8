<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2066</name>
<message><source>&amp;Situacija</source><translation>&amp;Plan</translation></message>
<message><source>&amp;Uredi os</source><translation>&amp;Edit the axis</translation></message>
<message><source>Uredi &amp;dodatno os</source><translation>Edi&amp;t an additional axis</translation></message>
<message><source>&amp;Os iz polilinije</source><translation>&amp;Axis from a polyline</translation></message>
<message><source>&amp;Izriši situacijo</source><translation>&amp;Draw the plan</translation></message>
<message><source>&amp;Pokaži situacijo</source><translation>&amp;Zoom to the plan</translation></message>
<message><source>Podatki &amp;na stacionaži</source><translation>&amp;Station information</translation></message>
<message><source>&amp;Seznam krivin...</source><translation>&amp;List of curves...</translation></message>
<message><source>&amp;Zakoličba osi...</source><translation>Stake-out &amp;of the axis...</translation></message>
<message><source>&amp;Tabela višin v situaciji</source><translation>&amp;Height table in the plan</translation></message>
<message><source>&amp;Vzdolžni profil</source><translation>&amp;Longitudinal profile</translation></message>
<message><source>&amp;Uredi niveleto</source><translation>&amp;Edit the grade line</translation></message>
<message><source>Uredi &amp;dodatno niveleto</source><translation>Edit &amp;an additional grade line</translation></message>
<message><source>&amp;Linija terena...</source><translation>&amp;Terrain line...</translation></message>
<message><source>&amp;Odvodnjavanje...</source><translation>&amp;Drainage...</translation></message>
<message><source>&amp;Izriši vzdolžni profil</source><translation>Draw the longitudinal &amp;profile</translation></message>
<message><source>&amp;Pokaži vzdolžni profil</source><translation>&amp;Zoom to the longitudinal profile</translation></message>
<message><source>&amp;Seznam vertikalnih krivin...</source><translation>&amp;List of vertical curves...</translation></message>
<message><source>Pisani &amp;vzdolžni profil...</source><translation>L&amp;ongitudinal profile as a table...</translation></message>
<message><source>&amp;Prečni profili</source><translation>&amp;Cross sections</translation></message>
<message><source>&amp;Seznam prečnih profilov...</source><translation>&amp;List of cross sections...</translation></message>
<message><source>&amp;Konstante</source><translation>&amp;Constants</translation></message>
<message><source>&amp;Nastavitve prečnih profilov...</source><translation>Cross-section &amp;settings...</translation></message>
<message><source>&amp;Izriši profile na liste...</source><translation>&amp;Draw the sections on sheets...</translation></message>
<message><source>&amp;Pokaži liste</source><translation>&amp;Zoom to the sheets</translation></message>
<message><source>Izriši &amp;oznake profilov v situaciji</source><translation>Draw the section &amp;marks in the plan</translation></message>
<message><source>Izriši &amp;teren profilov v situaciji</source><translation>Draw the sections' &amp;ground in the plan</translation></message>
<message><source>Po&amp;vršine po profilih...</source><translation>&amp;Areas by section...</translation></message>
<message><source>Ko&amp;ličine po profilih...</source><translation>&amp;Volumes by section...</translation></message>
<message><source>Sk&amp;upne količine...</source><translation>&amp;Total quantities...</translation></message>
</context>
</TS>
