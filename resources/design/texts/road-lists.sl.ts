<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>117</source><translation>
Položaj tabele zakoličbe [Brisanje]: </translation></message>
    <message><source>118</source><translation>Ali naj se teren vseh prečnih profilov prebere znova?</translation></message>
    <message><source>119</source><translation>Profil ne leži na osi, zato točke niso shranjene.</translation></message>
    <message><source>120</source><translation>Vir terena</translation></message>
    <message><source>121</source><translation>Površina</translation></message>
    <message><source>122</source><translation>Točke terena</translation></message>
    <message><source>123</source><translation>Lastne točke</translation></message>
    <message><source>3979</source><translation>Vnesena vrednost ni veljavna.</translation></message>
    <message><source>4040</source><translation>Uvoz prečnih profilov</translation></message>
    <message><source>4042</source><translation>X</translation></message>
    <message><source>4043</source><translation>Y</translation></message>
    <message><source>4044</source><translation>Z</translation></message>
    <message><source>4051</source><translation>Izberite vsebino stolpca.</translation></message>
    <message><source>4052</source><translation>Opis</translation></message>
    <message><source>4143</source><translation>Uvoz terena vzdolžnega profila</translation></message>
    <message><source>4144</source><translation>Prebranih točk: %d</translation></message>
    <message><source>4181</source><translation>Ime</translation></message>
    <message><source>4182</source><translation>Odmik</translation></message>
    <message><source>52300</source><translation>Ime</translation></message>
    <message><source>52301</source><translation>Stacionaža</translation></message>
    <message><source>52302</source><translation>Skupna količina</translation></message>
    <message><source>52303</source><translation>Odsek od %s do %s ni upoštevan.</translation></message>
    <message><source>52304</source><translation>Profil %s ne leži na osi.</translation></message>
    <message><source>52305</source><translation>Količine po prečnih profilih</translation></message>
    <message><source>52306</source><translation>Od %s do %s je zemljina upoštevana dvakrat: prečni profili segajo drug čez drugega ali čez profile drugega odseka.</translation></message>
    <message><source>52307</source><translation>Od %s do %s so upoštevani le vaši lastni elementi.</translation></message>
    <message><source>52308</source><translation>Skupne količine od %s do %s</translation></message>
    <message><source>52310</source><translation>Nov</translation></message>
    <message><source>52311</source><translation>Noben profil ni dodan.</translation></message>
    <message><source>52312</source><translation>Prebranih profilov s seznama: %d, od tega novih: %d</translation></message>
    <message><source>52313</source><translation>Izberi profile.</translation></message>
    <message><source>52314</source><translation>%s ni mesto za prečni profil: je zunaj osi ali pa tam že stoji drug profil.</translation></message>
    <message><source>52315</source><translation>To bi dalo %.0lf prečnih profilov, več, kot jih program zmore. Izberite razmik vsaj %.2lf m.</translation></message>
    <message><source>52316</source><translation>Pred %s ni rednih prečnih profilov. Če jih želite več samo na odseku, jih dodajte z &quot;Uvozi seznam...&quot;.</translation></message>
    <message><source>52320</source><translation>Datoteke %s ni mogoče odpreti.</translation></message>
    <message><source>52321</source><translation>Določite, kaj vsebujejo stolpci datoteke.</translation></message>
    <message><source>54162</source><translation>%ld prečnih profilov, od %s do %s</translation></message>
    <message><source>54165</source><translation>%s, z nadvišanjem in odmikom s seznama, po katerih poteka tir okoli</translation></message>
    <message><source>54166</source><translation>V modelu terena so točke, ki so bile tam izmerjene. Izbrišem tudi te? Izberite Da, če so napačne, na primer zaradi napačne stacionaže.</translation></message>
    <message><source>54167</source><translation>%s vzame svoj posneti teren s seboj. Model terena ima te točke še na starem mestu: %d. Če je bila stacionaža napačna, jo popravite tudi v datoteki s posnetkom in to uvozite znova, pa jih tam ne bo več.</translation></message>
    <message><source>54163</source><translation>Kjer ste točko spremenili, je spet točka terena. Če je ne želite, izbrišite še to.</translation></message>
    <message><source>54164</source><translation>
Točke, spremenjene v samem terenu: %d. Z njimi se spremeni tudi teren drugih prečnih profilov.</translation></message>
</context>
</TS>
