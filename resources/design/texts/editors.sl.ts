<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>101</source><translation>Undo Briši Popravi pRofil _ Undo Delete Edit pRofil</translation></message>
    <message><source>102</source><translation>
Novo teme nivelete [Undo/Briši/Popravi/pRofil]: </translation></message>
    <message><source>103</source><translation>Undo Dodaj pRofil _ Undo Add pRofil</translation></message>
    <message><source>104</source><translation>
Izberi teme nivelete [Undo/Dodaj/pRofil]: </translation></message>
    <message><source>4062</source><translation>Undo Briši Popravi Slok Teme Vrini _ Undo Delete Edit Slok Teme Insert</translation></message>
    <message><source>4063</source><translation>
Prva točka novega loka [Undo/Briši/Popravi/Slok/Teme/Vrini]: </translation></message>
    <message><source>4064</source><translation>
Izberi krivino, pred katero vrinem lok: </translation></message>
    <message><source>4065</source><translation>
Prva točka loka: </translation></message>
    <message><source>4066</source><translation>
Druga točka loka: </translation></message>
    <message><source>4067</source><translation>Tangente Dodaj pRofil Briši Slok Undo _ Tangente Add pRofil Delete Slok Undo</translation></message>
    <message><source>4068</source><translation>
Izberi krivino [Tangente/Dodaj/pRofil/Briši/Slok/Undo]: </translation></message>
    <message><source>4069</source><translation>Os še nima krivin.</translation></message>
    <message><source>4070</source><translation>Numerično Lok _ Numericno Lok</translation></message>
    <message><source>4071</source><translation>
Nova lega temena [Numerično/Lok]: </translation></message>
    <message><source>4072</source><translation>Numerično Teme Delna _ Numericno Teme Delna</translation></message>
    <message><source>4073</source><translation>
Prva točka loka [Numerično/Teme/Delna]: </translation></message>
    <message><source>4074</source><translation>
Druga točka loka: </translation></message>
    <message><source>4075</source><translation>
Izberi krivino za brisanje: </translation></message>
    <message><source>4076</source><translation>Ni krivine za brisanje.</translation></message>
    <message><source>4077</source><translation>Undo Briši pRofil Lok Popravi Slok Vrini _ Undo Delete pRofil Lok Edit Slok Insert</translation></message>
    <message><source>4078</source><translation>
Novo teme [Undo/Briši/pRofil/Lok/Popravi/Slok/Vrini]: </translation></message>
    <message><source>4079</source><translation>
Izberi krivino, pred katero vrinem teme: </translation></message>
    <message><source>4080</source><translation>
Lega vrinjenega temena: </translation></message>
    <message><source>4081</source><translation>Stacionaža Briši _ Stacionaza Brisi</translation></message>
    <message><source>4082</source><translation>
Izberi mesto prečnega profila [Stacionaža/Briši]: </translation></message>
    <message><source>4083</source><translation>Točke ni mogoče projicirati na os.</translation></message>
    <message><source>4084</source><translation>
Položaj izrisa: </translation></message>
    <message><source>4085</source><translation>Stacionaža profila</translation></message>
    <message><source>4086</source><translation>
Stacionaža: </translation></message>
    <message><source>4089</source><translation>Paralelno Rotacija poLarno Alfa _ Paralelno Rotacija poLarno Alfa</translation></message>
    <message><source>4090</source><translation>
Premik tangente [Paralelno/Rotacija/poLarno/Alfa]: </translation></message>
    <message><source>4091</source><translation>
Izberi tangento [Undo]: </translation></message>
    <message><source>4092</source><translation>
Odmik: </translation></message>
    <message><source>4093</source><translation>
Stran odmika: </translation></message>
    <message><source>4094</source><translation>Undo _ Undo</translation></message>
    <message><source>4095</source><translation>
Vrtišče: </translation></message>
    <message><source>4096</source><translation>Točka ne leži ob tangenti.</translation></message>
    <message><source>4097</source><translation>
Točka v smeri tangente [Kot]: </translation></message>
    <message><source>4098</source><translation>Zasuk tangente okoli točke na njej</translation></message>
    <message><source>4099</source><translation>Tangenta skozi točko v dani smeri</translation></message>
    <message><source>4100</source><translation>Vzporedni premik tangente</translation></message>
    <message><source>4101</source><translation>Kot _ Kot</translation></message>
    <message><source>4102</source><translation>
Kot zasuka, v nasprotni smeri urinega kazalca: </translation></message>
    <message><source>4103</source><translation>
Izberi krivino [Undo]: </translation></message>
    <message><source>4104</source><translation>Zasuk tangente okoli temena na dani lomni kot</translation></message>
    <message><source>4105</source><translation>
Izberi tangento, ki jo zasukam: </translation></message>
    <message><source>4106</source><translation>Tangenta ne pripada izbrani krivini.</translation></message>
    <message><source>4107</source><translation>
Lomni kot ali točka v smeri tangente: </translation></message>
    <message><source>4108</source><translation>Undo _ Undo</translation></message>
    <message><source>4136</source><translation>Cesta nima te stacionaže.</translation></message>
    <message><source>4137</source><translation>Odsek ni dodan, ker sega v naslednjega.</translation></message>
    <message><source>4138</source><translation>Vnos odseka je preklican.</translation></message>
    <message><source>4139</source><translation>Cesta nima odsekov s prečnim sklonom.</translation></message>
    <message><source>4140</source><translation>Odsek je izbrisan.</translation></message>
    <message><source>4141</source><translation>odsek %.3lf - %.3lf</translation></message>
    <message><source>4167</source><translation>Za združitev sta potrebni vsaj dve krivini.</translation></message>
    <message><source>4168</source><translation>
Premo odpravim z [Rotacija/Podaljševanje]: </translation></message>
    <message><source>4169</source><translation>Rotacija Podaljševanje _ Rotacija Podaljsevanje</translation></message>
    <message><source>4170</source><translation>
Vrtišče tangente [Sredina] &lt;Sredina&gt;: </translation></message>
    <message><source>4171</source><translation>Sredina _ Sredina</translation></message>
    <message><source>4172</source><translation>Ob tej točki ni tangente.</translation></message>
    <message><source>4173</source><translation>
Podaljšam prehodnici [Razmerju/Prejšnja/Naslednja/Enakomerno] &lt;Razmerju&gt;: </translation></message>
    <message><source>4174</source><translation>Razmerju Prejšnja Naslednja Enakomerno _ Razmerju Prejsnja Naslednja Enakomerno</translation></message>
    <message><source>4175</source><translation>
Izberi tangento med krivinama: </translation></message>
    <message><source>51200</source><translation>Skozi te tri točke ne gre noben lok.</translation></message>
    <message><source>51201</source><translation>Tangenta ostaja: nova mora sekati tangenti pred njo in za njo, zato prve in zadnje ni mogoče premakniti.</translation></message>
    <message><source>51202</source><translation>To ni kot.</translation></message>
    <message><source>51203</source><translation>Za podaljševanje v razmerju potrebujeta obe krivini radij.</translation></message>
    <message><source>51204</source><translation>Odsek brez točk ni dodan.</translation></message>
    <message><source>51205</source><translation>Ni česa razveljaviti.</translation></message>
    <message><source>51206</source><translation>Lomni kot mora biti večji od 40 stopinj.</translation></message>
    <message><source>51208</source><translation>Numerično Teme _ Numericno Teme</translation></message>
    <message><source>51209</source><translation>
Prva točka loka [Numerično/Teme]: </translation></message>
    <message><source>54000</source><translation>Tam ni mogoče določiti krivine.</translation></message>
    <message><source>54001</source><translation>
Nova lega temena [Numerično]: </translation></message>
    <message><source>54002</source><translation>Numerično _ Numericno</translation></message>
    <message><source>54003</source><translation>
Izberi teme za brisanje: </translation></message>
    <message><source>54004</source><translation>
Izberi teme [Dodajanje/pRofil/Undo]: </translation></message>
    <message><source>54005</source><translation>Dodajanje pRofil Undo _ Add pRofil Undo</translation></message>
    <message><source>54006</source><translation>
Izberi mesto prečnega profila [Stacionaža/Briši]: </translation></message>
    <message><source>54007</source><translation>
Stacionaža: </translation></message>
    <message><source>54008</source><translation>
Položaj izrisa: </translation></message>
    <message><source>54009</source><translation>Stacionaža profila</translation></message>
    <message><source>54010</source><translation>
Odseki prečnega sklona [Dodajanje/Brisanje]: </translation></message>
    <message><source>54011</source><translation>Brisanje Dodajanje _ Delete Add</translation></message>
    <message><source>54012</source><translation>
Stacionaža; prek svojih koncev se odsek izteče v sosednja prečna naklona [Konec]: </translation></message>
    <message><source>54013</source><translation>Konec _ End </translation></message>
    <message><source>54014</source><translation>
Prečni naklon v %, pozitiven pada v levo: </translation></message>
    <message><source>54015</source><translation>
Izberi odsek: </translation></message>
    <message><source>54016</source><translation>Izberi polilinijo: </translation></message>
    <message><source>54017</source><translation>
Dodatna os [Nova/Obstoječa/izPolilinije]: </translation></message>
    <message><source>54018</source><translation>Nova Obstoječa izPolilinije _ Nova Obstojeca izPolilinije</translation></message>
    <message><source>54019</source><translation>
Ime osi: </translation></message>
    <message><source>54020</source><translation>
Ta os že obstaja. Jo popravim? [Da/Ne]: </translation></message>
    <message><source>54021</source><translation>
Izberi točko blizu osi [Ime]: </translation></message>
    <message><source>54022</source><translation>Izbrana je os %s</translation></message>
    <message><source>54023</source><translation>Dodatne osi %s ni.</translation></message>
    <message><source>54024</source><translation>
Dodatna niveleta [Nova/Obstoječa]: </translation></message>
    <message><source>54025</source><translation>Nova Obstoječa _ Nova Obstojeca</translation></message>
    <message><source>54026</source><translation>
Ime nivelete: </translation></message>
    <message><source>54027</source><translation>
Ta niveleta že obstaja. Jo popravim? [Da/Ne]: </translation></message>
    <message><source>54028</source><translation>
Izberi točko blizu nivelete [Ime]: </translation></message>
    <message><source>54029</source><translation>Izbrana je niveleta %s</translation></message>
    <message><source>54030</source><translation>Dodatne nivelete %s ni.</translation></message>
    <message><source>54031</source><translation>Da Ne _ Da Ne</translation></message>
    <message><source>54032</source><translation>Ime _ Naziv</translation></message>
    <message><source>54033</source><translation>Manjši Večji _ Manjsi Vecji</translation></message>
    <message><source>54034</source><translation>
Premaknem lok s katerim radijem [Manjši/Večji]: </translation></message>
    <message><source>54035</source><translation>
Katero prehodnico spremenim [1/2]: </translation></message>
    <message><source>54036</source><translation>
Prehodnica je dolga %.4lf m.</translation></message>
    <message><source>54037</source><translation>
Nova dolžina delne prehodnice: </translation></message>
    <message><source>54038</source><translation>V krivini ni delnih prehodnic.</translation></message>
    <message><source>54039</source><translation>Pred njo ni krivine ali pa ta nima loka.</translation></message>
    <message><source>54040</source><translation>Med lokoma ni prostora za delno prehodnico te dolžine.</translation></message>
    <message><source>54041</source><translation>Poskus %d</translation></message>
    <message><source>54042</source><translation>Krivini sta združeni.</translation></message>
    <message><source>54043</source><translation>Rešitve ni. Kar je iskanje spremenilo, vzame nazaj »Undo«.</translation></message>
    <message><source>54044</source><translation>
Tretja točka loka: </translation></message>
    <message><source>54045</source><translation>Izberi prvo črto: </translation></message>
    <message><source>54046</source><translation>Izberi drugo črto: </translation></message>
    <message><source>54047</source><translation>Črti se ne sekata.</translation></message>
    <message><source>54048</source><translation>
Izberi kvadrant: </translation></message>
    <message><source>54049</source><translation>Radij srednjega loka: </translation></message>
    <message><source>54050</source><translation>Vpišite stacionažo, na primer 550 ali 0+550.</translation></message>
    <message><source>54051</source><translation>Tam že stoji teme.</translation></message>
    <message><source>54052</source><translation>Os že poteka ob tej poliliniji, zato se z njo ne more nadaljevati. Če jo želite položiti na novo, prej izbrišite njena temena.</translation></message>
    <message><source>54053</source><translation>
Med osjo in polilinijo je bilo %.2f m: čeznje vodi prema.</translation></message>
    <message><source>54054</source><translation>Do te polilinije bi cesta vodila nazaj po sami sebi. Če naj se os začne prej, vstavite temena pred prvim.</translation></message>
    <message><source>54057</source><translation>Os lahko nastane samo iz polilinije. Črte in loke prej združite vanjo.</translation></message>
    <message><source>54059</source><translation>Dodatna os s tem imenom že obstaja. Tej dajte drugo ime. Rob, ki sledi stari, preide nanjo, ko ga na novo vežete.</translation></message>
    <message><source>54060</source><translation>Dodatna os, niveleta ali element prečnih profilov s tem imenom že obstaja, prerezi pa bi kazali le eno od obeh črt. Tej dajte drugo ime.</translation></message>
    <message><source>54056</source><translation>Ta krivina je bila iz več lokov. Zdaj je ena: izberite jo pri njenem temenu.</translation></message>
    <message><source>54061</source><translation>Os na prvem in zadnjem temenu nima krivine, zato bi se ta lok izgubil. Določite ga znova s tremi točkami ali pa os najprej podaljšajte čezenj.</translation></message>
    <message><source>54062</source><translation>S temenom na tem mestu bi se ta krivina, ki zavije za več kot 180 stopinj, obrnila na drugo stran. Določite jo znova s tremi točkami ali pa premaknite eno od sosednjih tangent.</translation></message>
</context>
</TS>
