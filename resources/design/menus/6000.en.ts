<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Menu6000</name>
<message><source>&amp;Projektiranje</source><translation>&amp;Design</translation></message>
<message><source>&amp;Paleta projekta</source><translation>&amp;Project palette</translation></message>
<message><source>P&amp;aleta terena</source><translation>&amp;Terrain palette</translation></message>
<message><source>&amp;Nov delovni prostor</source><translation>&amp;New workspace</translation></message>
<message><source>&amp;Odpri delovni prostor...</source><translation>&amp;Open workspace...</translation></message>
<message><source>&amp;Shrani delovni prostor</source><translation>&amp;Save workspace</translation></message>
<message><source>S&amp;hrani delovni prostor kot...</source><translation>Save &amp;workspace as...</translation></message>
<message><source>&amp;Izriši trup v 3D</source><translation>&amp;Draw the body in 3D</translation></message>
<message><source>&amp;Veži linijo trupa na dodatno os</source><translation>&amp;Bind a body line to an additional axis</translation></message>
<message><source>Veži &amp;linijo trupa na dodatno niveleto</source><translation>Bind a body line to an additional &amp;grade line</translation></message>
<message><source>&amp;Dodaj točke terena v vzdolžni profil</source><translation>&amp;Add terrain points to a longitudinal profile</translation></message>
<message><source>Odst&amp;rani točke terena iz vzdolžnega profila</source><translation>&amp;Remove terrain points from a longitudinal profile</translation></message>
<message><source>&amp;Košarasta krivina med linijama</source><translation>T&amp;hree-centred curve between two lines</translation></message>
<message><source>Prečni pro&amp;fili</source><translation>&amp;Cross sections</translation></message>
<message><source>&amp;Dodaj prečne profile</source><translation>&amp;Add cross sections</translation></message>
<message><source>&amp;Izriši prečni profil</source><translation>&amp;Draw a cross section</translation></message>
<message><source>Izbriši &amp;prečni profil</source><translation>Delete a &amp;cross section</translation></message>
<message><source>Dodaj &amp;točke terena</source><translation>Add &amp;terrain points</translation></message>
<message><source>&amp;Odstrani točke terena</source><translation>&amp;Remove terrain points</translation></message>
<message><source>&amp;Količine med dvema profiloma...</source><translation>&amp;Quantities between two sections...</translation></message>
<message><source>&amp;Elementi prečnih profilov</source><translation>&amp;Elements of cross sections</translation></message>
<message><source>&amp;Nov element, urejanje, seznam</source><translation>&amp;New element, editing, list</translation></message>
<message><source>&amp;Uredi točke elementa</source><translation>&amp;Edit the points of an element</translation></message>
<message><source>&amp;Zamenjaj vrsto točke</source><translation>&amp;Change the kind of a point</translation></message>
<message><source>&amp;Obreži ali podaljšaj element</source><translation>&amp;Trim or extend an element</translation></message>
<message><source>&amp;Izbriši elemente</source><translation>&amp;Delete elements</translation></message>
<message><source>Nova &amp;površina, urejanje, seznam</source><translation>New &amp;area, editing, list</translation></message>
<message><source>&amp;Kopiraj v druge profile</source><translation>Copy to &amp;other sections</translation></message>
<message><source>&amp;Shrani kot karakteristični profil...</source><translation>&amp;Save as a characteristic profile...</translation></message>
<message><source>K&amp;arakteristični profili...</source><translation>Characteristic &amp;profiles...</translation></message>
<message><source>Ele&amp;menti iz polilinij</source><translation>Elements &amp;from polylines</translation></message>
<message><source>&amp;Nov element iz polilinije</source><translation>&amp;New element from a polyline</translation></message>
<message><source>&amp;Prevzemi premaknjena oglišča</source><translation>&amp;Take over moved vertices</translation></message>
<message><source>&amp;Zamenjaj element s polilinijo</source><translation>&amp;Replace an element by a polyline</translation></message>
<message><source>&amp;Dopolni element s polilinijo</source><translation>&amp;Continue an element by a polyline</translation></message>
<message><source>Opisi v prečnih profilih</source><translation>&amp;Labels in cross sections</translation></message>
<message><source>&amp;Dimenzija</source><translation>&amp;Dimension</translation></message>
<message><source>&amp;Višinska kota</source><translation>&amp;Height mark</translation></message>
<message><source>&amp;Naklon</source><translation>&amp;Slope</translation></message>
<message><source>&amp;Seznam površin</source><translation>&amp;List of areas</translation></message>
<message><source>&amp;Poljuben blok</source><translation>&amp;Any block</translation></message>
<message><source>&amp;Točke profilov vzdolž osi</source><translation>Section points along the a&amp;xis</translation></message>
<message><source>&amp;Linije trupa v situaciji</source><translation>&amp;Lines of the body in the plan</translation></message>
<message><source>Šrafure &amp;med linijami trupa</source><translation>&amp;Hatches between lines of the body</translation></message>
<message><source>Linije &amp;v vzdolžnem profilu</source><translation>Lines &amp;in the longitudinal profile</translation></message>
<message><source>&amp;Točke za višinsko situacijo</source><translation>&amp;Points for the height plan</translation></message>
<message><source>Točke &amp;za hidravlični račun</source><translation>Points &amp;for the hydraulic calculation</translation></message>
<message><source>O program&amp;u...</source><translation>Abo&amp;ut...</translation></message>
</context>
</TS>
