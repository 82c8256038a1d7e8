<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu2068</name>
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
<message><source>&amp;Vnos brega</source><translation>Edit a &amp;bank</translation></message>
<message><source>&amp;Vzdolžni profil</source><translation>&amp;Longitudinal profile</translation></message>
<message><source>&amp;Uredi niveleto</source><translation>&amp;Edit the grade line</translation></message>
<message><source>Uredi &amp;dodatno niveleto</source><translation>Edit &amp;an additional grade line</translation></message>
<message><source>&amp;Linija terena...</source><translation>&amp;Terrain line...</translation></message>
<message><source>&amp;Izriši vzdolžni profil</source><translation>&amp;Draw the longitudinal profile</translation></message>
<message><source>&amp;Pokaži vzdolžni profil</source><translation>&amp;Zoom to the longitudinal profile</translation></message>
<message><source>&amp;Seznam vertikalnih krivin...</source><translation>&amp;List of vertical curves...</translation></message>
<message><source>&amp;Prečni profili</source><translation>&amp;Cross sections</translation></message>
<message><source>&amp;Seznam prečnih profilov...</source><translation>&amp;List of cross sections...</translation></message>
<message><source>&amp;Konstante</source><translation>&amp;Constants</translation></message>
<message><source>&amp;Tabela pod profili...</source><translation>&amp;Table under the sections...</translation></message>
<message><source>&amp;Izriši profile na liste...</source><translation>&amp;Draw the sections on sheets...</translation></message>
<message><source>&amp;Pokaži liste</source><translation>&amp;Zoom to the sheets</translation></message>
<message><source>Izriši &amp;oznake profilov v situaciji</source><translation>Draw the &amp;section marks in the plan</translation></message>
<message><source>Izriši teren profilov &amp;v situaciji</source><translation>Draw the sections' &amp;ground in the plan</translation></message>
<message><source>Pov&amp;ršine po profilih...</source><translation>&amp;Areas by section...</translation></message>
<message><source>Ko&amp;ličine po profilih...</source><translation>&amp;Volumes by section...</translation></message>
<message><source>Skup&amp;ne količine...</source><translation>Total &amp;quantities...</translation></message>
<message><source>Izriši prečni pro&amp;fil</source><translation>Draw a c&amp;ross section</translation></message>
<message><source>Uredi &amp;dno in brežini</source><translation>Edit the &amp;bed and slopes</translation></message>
<message><source>Točke za &amp;hidravlični račun</source><translation>&amp;Points for the hydraulic calculation</translation></message>
<message><source>Izvoz &amp;za hidravlični račun...</source><translation>&amp;Export for hydraulic calculation...</translation></message>
<message><source>&amp;Uvoz gladin vode...</source><translation>&amp;Import water levels...</translation></message>
</context>
</TS>
