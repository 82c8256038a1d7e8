<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>10</source><translation>Stacionaža</translation></message>
    <message><source>11</source><translation>Kote terena</translation></message>
    <message><source>17</source><translation>Preme in krivine</translation></message>
    <message><source>18</source><translation>Vzdolžni nakloni</translation></message>
    <message><source>19</source><translation>Vijačenje</translation></message>
    <message><source>20</source><translation>Prečni nagibi</translation></message>
    <message><source>23</source><translation>Kote nivelete</translation></message>
    <message><source>4199</source><translation>Levi rob vozišča</translation></message>
    <message><source>4202</source><translation>Desni rob vozišča</translation></message>
    <message><source>51100</source><translation>Prečni profili %s nimajo nivelete.</translation></message>
    <message><source>51101</source><translation>Prečni profili %s nimajo terena.</translation></message>
    <message><source>51102</source><translation>Brežine %s ne dosežejo terena.</translation></message>
    <message><source>51103</source><translation>na stacionaži %s</translation></message>
    <message><source>51104</source><translation>med stacionažama %s in %s</translation></message>
    <message><source>51105</source><translation>Ime profila</translation></message>
    <message><source>51106</source><translation>Točka prečnih profilov %s ne doseže dodatnega poteka, na katerega je vezana.</translation></message>
    <message><source>51107</source><translation>Razširitve in dodatni pasovi so le za eno vozišče. Ta cesta ima dve, zato pri njej nimajo učinka. Za izvozni ali uvozni pas vežite rob ceste na lastno linijo.</translation></message>
    <message><source>51108</source><translation>Element %s %s ni narisan in ne šteje: tam manjka tisto, čemur v prečnem profilu sledi, ali je zanj prekratko.</translation></message>
    <message><source>51167</source><translation>Element %s %s stoji na vozišču: narisan je bil ob njem, a ohranja odmik od osi. Tam ga narišite znova in ga začnite od bankine.</translation></message>
    <message><source>51174</source><translation>Element %s %s stoji v muldi ali na pločniku, ker ohranja odmik od osi. Tam ga narišite znova in ga začnite od bankine.</translation></message>
    <message><source>51168</source><translation>Vznožje elementa %s %s visi v zraku nad bankino, ker ohranja višino nad niveleto. Tam ga narišite znova in ga začnite od bankine.</translation></message>
    <message><source>51185</source><translation>Vznožje elementa %s %s ni v terenu kot tam, kjer je bil narisan, ampak v nasipu nad njim, ker ohranja obliko. Če je zid, ki podpira nasip, ga tam narišite globlje.</translation></message>
    <message><source>51184</source><translation>Element %s %s leži nad voziščem, kjer to zemljino odstrani že vkop, a vseeno šteje. Če je zamenjava slabih tal pod cesto, ga tam izbrišite.</translation></message>
    <message><source>51169</source><translation>Element %s se %s ne prilega brežini, ki je tam nižja ali ima drug naklon. Tam ga narišite znova.</translation></message>
    <message><source>51246</source><translation>Element %s %s leži na dnu reke ali tik nad njim: brežine, na kateri je bil narisan, tam ni ali pa se konča že pri svojem vznožju. Tam ga izbrišite in ga narišite znova, kjer naj poteka naprej.</translation></message>
    <message><source>51182</source><translation>Element %s %s stoji na drugi bermi, ker ohranja številko svoje berme, šteto od ceste. Tam ga narišite znova na njegovi bermi.</translation></message>
    <message><source>51173</source><translation>Element %s %s ni ob vkopu, ob katerem je bil narisan. Če je zid, ki podpira vkop, ga tam izbrišite.</translation></message>
    <message><source>51172</source><translation>Element %s %s ni ob nasipu, ob katerem je bil narisan. Če je zid, ki podpira nasip, ga tam izbrišite.</translation></message>
    <message><source>51109</source><translation>Element %s %s manjka in tam ne šteje: sosednja prečna profila ga imata vsak po svoje.</translation></message>
    <message><source>51110</source><translation>Prečni profili</translation></message>
    <message><source>51111</source><translation>Zastarelo</translation></message>
    <message><source>51112</source><translation>
Ustavljeno. Sprememba velja, narisani prečni profili in zakoličbene točke pa so še tisti izpred nje. Profili so označeni kot zastareli; obnovijo se ob naslednji spremembi ali z risanjem situacije.</translation></message>
    <message><source>51113</source><translation>Prečni profili, ki so preširoki za svoj list: %d, prvi je %s. Izberite manjše merilo ali večji list.</translation></message>
    <message><source>51114</source><translation>Prečni profili, ki so previsoki za svoj list, zato je ta višji: %d, prvi je %s. Izberite manjše merilo, večji list ali manj vrst.</translation></message>
    <message><source>51122</source><translation>Vaše črte in besedila, ki so ostala na starem mestu: %d. Listi ali prečni profili, ob katere ste jih narisali, zdaj stojijo drugje, so drugače veliki ali pa jih ni več.</translation></message>
    <message><source>51115</source><translation>Planum %s je preozek za brežino tirne grede, ki zato ni narisana.</translation></message>
    <message><source>51161</source><translation>Obstoječe tirnice %s niso posnete: zamik in dvig tira sta tam lahko napačna za več decimetrov.</translation></message>
    <message><source>51162</source><translation>Obstoječe tirnice %s niso posnete in ni jasno, kateri tir se nadaljuje kot kateri: zamik in dvig tira sta tam lahko zamik in dvig drugega tira.</translation></message>
    <message><source>51116</source><translation>Element %s ima %s običajno obliko: sosednja prečna profila ga imata vsak po svoje.</translation></message>
    <message><source>51117</source><translation>To je bilo spremenjeno, ko je bila risba zaprta, in je narisano znova: %s</translation></message>
    <message><source>51147</source><translation>To tu ni narisano: %s</translation></message>
    <message><source>51118</source><translation>%s %s ne šteje: tam ni prečnih profilov. Dodajte jih.</translation></message>
    <message><source>51166</source><translation>Kaskade, ki štejejo kot klančine od enega prečnega profila do drugega: %s. Tik pod vsako in tik nad njo dodajte prečni profil, največ 2 m narazen.</translation></message>
    <message><source>51178</source><translation>Prečni profili, ki stojijo na modelu terena, čeprav je bil teren ob njih posnet drugače: %s. Posnemite tudi te ali pa jih izbrišite.</translation></message>
    <message><source>51119</source><translation>Dodatni pas</translation></message>
    <message><source>51193</source><translation>Kar je vezano na linijo »%s«,</translation></message>
    <message><source>51170</source><translation>Prečni profili, ki ohranijo svoj teren: %s. Če zdaj velja drugo stanje, v seznamu profilov pod »Točke terena ...« izbrišite njihove posnete ali vpisane točke in tam označite »Iz modela terena«.</translation></message>
    <message><source>51207</source><translation>Posneti prečni profili, ki so tudi izgubili točke: %s. Tisti, ki nimajo nobene več, dobijo teren iz modela. Uvozite njihove nove posnetke pod istimi imeni, največ meter stran, in ostalo bo vse, kar je na njih zgrajeno.</translation></message>
    <message><source>51188</source><translation>Vzdolžni profili, ki ohranijo svoj teren: %s. Če zdaj velja drugo stanje, pod »Linija terena...« pritisnite »Počisti«.</translation></message>
    <message><source>51171</source><translation>Tudi teren ohrani njihove točke. Če je posnet znova, izbrišite tudi »Uvožene točke«.</translation></message>
    <message><source>51121</source><translation>%s %s ni izveden: na isti strani poteka še en jarek ali drenaža, velja pa zadnji.</translation></message>
    <message><source>51145</source><translation>%s %s ni izveden: tam leži nad bankino ceste, ali pa je bila brežina ob njem ročno spremenjena ali ne doseže terena.</translation></message>
    <message><source>51148</source><translation>%s leži %s više od planuma, ki se vanj ne odvodnjava, izkop drenaže pa šteje preveč. Dajte nižjo niveleto.</translation></message>
    <message><source>51179</source><translation>%s %s ni izkopan: njegovo dno je tam nad terenom in voda odteka po brežini. Dajte mu nižjo niveleto ali pa naj se konča prej.</translation></message>
    <message><source>51160</source><translation>%s se %s dviga proti toku vode, ker sledi planumu. V »Odvodnjavanje...« mu dajte svojo niveleto.</translation></message>
    <message><source>51165</source><translation>%s se %s pojavi ali izgine, čeprav se teren komaj spremeni: v poti je star jarek ali kotanja. Preverite, ali je teren tam prav izmerjen.</translation></message>
    <message><source>51123</source><translation>
Rob asfalta še vedno sledi niveleti »%s«. Kjer naj ima cesta spet svoj sklon, jo brišite v »Dodatne osi in nivelete...«.</translation></message>
    <message><source>51124</source><translation>Rob asfalta sledi dodatni osi »%s«, ki ostane na svojem mestu. Od stacionaže %s naprej se je cesta ob njej premaknila in je asfalt širši ali ožji. Kjer naj ohrani širino, to os položite na novo.</translation></message>
    <message><source>51125</source><translation>%s: vzdolžni profil ima točke terena, ki ležijo do %.0lf m ob osi. Če so bile merjene po njenem prejšnjem poteku, jih izločite v »Linija terena...«.</translation></message>
    <message><source>51152</source><translation>Rob asfalta sledi dodatni niveleti »%s«, ki ohrani svoje višine. Od stacionaže %s naprej leži cesta ob njej više ali niže kot prej. Kjer naj gre rob s cesto, to niveleto položite na novo.</translation></message>
    <message><source>51192</source><translation>Rob asfalta sledi dodatni niveleti »%s«, ki ohrani svoje višine. Od stacionaže %s naprej leži rob bliže osi ali dlje od nje kot prej in ima asfalt drugačen prečni naklon. Kjer naj ostane, kot je bil, to niveleto položite na novo.</translation></message>
    <message><source>51260</source><translation>Pri stacionaži %s ima rob asfalta stopnico %.2lf m: tam je eno od krajišč njegove dodatne nivelete »%s«, ki ne ustreza prečnemu naklonu ceste. To niveleto položite na novo.</translation></message>
    <message><source>51153</source><translation>Rob asfalta sledi dodatni osi »%s«, ki ostane na svojem mestu, čeprav ima cesta zdaj druge širine. Kjer naj gre rob s cesto, to os položite na novo.</translation></message>
    <message><source>51154</source><translation>Rob asfalta ne sledi več »%s«: z drugim številom vozišč je to druga linija. Vežite jo nanjo na novo.</translation></message>
    <message><source>51157</source><translation>Konstante, vpisane pod »%s«, zdaj ne veljajo: nakloni, sloji, odseki in vse drugo so pod »%s«. Tam vpišite, kar naj ostane.</translation></message>
    <message><source>51150</source><translation>Kjer ni »%s«, še vedno sledi »%s«, na katero je bila vezana prej.</translation></message>
    <message><source>51151</source><translation>%s: Pri stacionaži %s linija, ki sledi »%s«, skoči za %.2lf m na »%s«, na katero je bila vezana prej. Naj se tam stikata, ali pa v »Dodatne osi in nivelete...« brišite »%s«, če jo »%s« nadomešča.</translation></message>
    <message><source>51155</source><translation>Njegova višina sledi niveleti »%s«, tudi kjer leži zdaj dlje od osi. Kjer naj vozišče ohrani svoj sklon, to niveleto položite na novo.</translation></message>
    <message><source>51180</source><translation>K niveleti »%s« se nagne celo vozišče, čeprav je ob njem izvozni pas ali odstavna niša. Če naj se nagne samo ta, vežite rob na linijo, ki se začne in konča z njim, nato pa znova na niveleto.</translation></message>
    <message><source>51183</source><translation>K niveleti »%s« se nagne samo izvozni pas ali odstavna niša, čeprav je niveleta daljša. Če naj se nagne celo vozišče, vežite rob znova na linijo pasu.</translation></message>
    <message><source>51181</source><translation>Niveleta »%s« se konča na stacionaži %s, rob pa se nadaljuje, zato lahko njegova višina tam skoči. Podaljšajte tudi niveleto.</translation></message>
    <message><source>51186</source><translation>%s: Linija »%s« se začne na stacionaži %s, prečni profili pa zdaj že pred njo. Kar je vezano nanjo, ima tam običajno lego in lahko skoči: podaljšajte tudi linijo.</translation></message>
    <message><source>51187</source><translation>%s: Linija »%s« se konča na stacionaži %s, prečni profili pa se od tam zdaj nadaljujejo. Kar je vezano nanjo, ima tam običajno lego in lahko skoči: podaljšajte tudi linijo.</translation></message>
    <message><source>51156</source><translation>Poteka, kot zdaj leži »%s« objekta »%s«, in se z njo ne premika. Če naj sledi drugi liniji, jo izberite, kjer je ne prekriva nobena.</translation></message>
    <message><source>51199</source><translation>%s: »%s« se razširi, ker samo ta element sledi »%s«. Če želite premakniti vozišče, na to linijo vežite tudi rob asfalta. Če naj širina ostane, to linijo brišite v »Dodatne osi in nivelete...«.</translation></message>
    <message><source>51146</source><translation>Zaradi dodatne nivelete »%s« ima asfalt %s več kot 10 %% prečnega sklona: rob, ki ji sledi, ne ustreza višinam ceste. Tam jo položite na novo, pri dveh voziščih pa lahko vežete tudi drugi rob istega vozišča.</translation></message>
    <message><source>51262</source><translation>K dodatni niveleti »%s« se nagne samo izvozni pas ali odstavna niša, čeprav je niveleta daljša, in asfalt je %s strmejši od 10 %%. Če naj se nagne celo vozišče, vežite njegov rob znova na linijo pasu.</translation></message>
    <message><source>51158</source><translation>%s %s nima širine: linija, ki ji sledi, tam za robnikom ne pušča prostora. Zožite pas ob njem ali pa linijo položite bolj ven.</translation></message>
    <message><source>51194</source><translation>Dodatni pas širine %s m je %s ožji: meri se od lastnega roba ceste, rob ob njem pa sledi liniji, ki leži bolj zunaj. Ob tej liniji mu ostane %s m. Če je to premalo, ga razširite za to, kar manjka.</translation></message>
    <message><source>51215</source><translation>Rob asfalta zapusti svojo dodatno niveleto »%s« %s: namesto njega ji sledi zunanji rob dodatnega pasu. Kjer naj leži pas ob robu, vežite rob znova na to niveleto in ga pri tem izberite tam, kjer ob njem ni pasu.</translation></message>
    <message><source>51198</source><translation>Element %s %s ne more slediti svoji liniji: cesta tam prehaja med vkopom in nasipom, zato je namesto berme bankina ali namesto bankine berma. Na linijo vežite tudi to.</translation></message>
    <message><source>51195</source><translation>Element %s %s ni tako debel kot drugje: %s. Kjer je napačen, ga narišite znova.</translation></message>
    <message><source>51245</source><translation>Element %s %s ni tako širok kot tam, kjer je bil narisan: %s. Kjer je napačen, ga narišite znova ali izbrišite.</translation></message>
    <message><source>51196</source><translation>Element %s ima %s razmik do sosednjega ali sega vanj, drugače kot drugje: %s. Kjer je napačen, ga narišite znova.</translation></message>
    <message><source>51197</source><translation>%.3lf m namesto %.3lf m</translation></message>
    <message><source>51240</source><translation>Element %s se %s ne dotika več sosednjega %s. Premaknite ga za njim ali ga tam narišite znova.</translation></message>
    <message><source>51241</source><translation>Element %s %s sega v sosednjega %s, ob katerem je ležal prej. Umaknite ga ali ga tam narišite znova.</translation></message>
    <message><source>51249</source><translation>Element %s %s leži večinoma zunaj elementa %s, v katerem je ležal prej. Premaknite ga za njim ali ga tam narišite znova.</translation></message>
    <message><source>51242</source><translation>Vznožje elementa %s %s visi nad terenom, prej pa je bilo v njem. Tam ga narišite globlje.</translation></message>
    <message><source>51261</source><translation>Element %s %s ne drži več stopnice med voziščema: konča se nad nižjim ali pod višjim, ali pa stoji ob njej. Tam ga narišite znova.</translation></message>
    <message><source>51243</source><translation>Element %s je ležal ob brežini, ki %s zdaj sega čezenj. Tam ga narišite znova dlje od osi ali ga izbrišite.</translation></message>
    <message><source>51244</source><translation>Element %s se je premaknil s terenom, ki je %s na novo izmerjen. Če kaže prejšnji teren ali skalo, ga tam narišite, kot je bil.</translation></message>
    <message><source>51163</source><translation>Element %s %s ni povsod enako visoko nad cesto ali tirnico ob njem: %s. Kjer je napačen, ga narišite znova.</translation></message>
    <message><source>51164</source><translation>ponekod %+.2lf m, drugje %+.2lf m</translation></message>
    <message><source>51140</source><translation>Površina %s %s šteje premalo: njen obris seka samega sebe. Dajte ji tam druge točke.</translation></message>
    <message><source>51141</source><translation>Površina %s %s šteje dvakrat: tam ležita dve s tem imenom ena na drugi. Eno od njiju izbrišite ali ji dajte druge točke.</translation></message>
    <message><source>51190</source><translation>
Os zdaj teče v drugo smer. Kar je bilo levo od nje, je na istem mestu, a desno.</translation></message>
    <message><source>51191</source><translation>
To ne velja za to, kar ste naredili v posameznih prečnih profilih: preglejte jih.</translation></message>
    <message><source>51130</source><translation>Prečni naklon, vnesen od %s do %s, nima učinka: na njegovem mestu ni več preme. Spet šteje, ko bo tam prema.</translation></message>
    <message><source>51219</source><translation>Prečni naklon, vnesen od %s do %s, šteje samo od %s do %s: do ostanka je segla krivina, zato se cesta tam obrne v njen naklon. Če naj vneseni velja tudi tam, ga vnesite na novo.</translation></message>
    <message><source>51176</source><translation>Prečni naklon, vnesen od %s (%.2lf %%) do %s (%.2lf %%), je v celoti ali deloma za novim koncem ceste v %s. Preverite prečni naklon na tem koncu in ga vnesite na novo, če ni pravi. Kar je za njim, spet šteje, ko cesta seže do tja.</translation></message>
    <message><source>51217</source><translation>Prečni naklon, vnesen do konca ali začetka ceste (%.2lf %%), se nadaljuje do novega v %s. Če naj ima cesta tam svoj prečni naklon, ga vnesite.</translation></message>
    <message><source>51177</source><translation>Prečni naklon, vnesen od %s (%.2lf %%) do %s (%.2lf %%) po novih stacionažah, je v celoti ali deloma pred novim začetkom ceste v %s. Preverite prečni naklon na začetku in ga vnesite na novo, če ni pravi. Kar je pred njim, spet šteje, ko cesta seže do tja.</translation></message>
    <message><source>51175</source><translation>V niveleti je premalo prostora: %s Tam vnesite manjši polmer, sicer se višine razlikujejo od vnesenih.</translation></message>
    <message><source>51131</source><translation>Prometni znaki in talne označbe, ki ležijo zunaj ceste: %d, prvi v %s. Ko se os premakne, ostanejo na svojem mestu.</translation></message>
    <message><source>51142</source><translation>Stebri znakov, ki stojijo na voznem pasu: %d, prvi v %s. Ko se os premakne, ostanejo na svojem mestu.</translation></message>
    <message><source>51189</source><translation>Talne označbe, ki zdaj ležijo na drugi strani osi: %d, prva v %s. Ko se os premakne, ostanejo na svojem mestu.</translation></message>
    <message><source>51132</source><translation>Krivine T%d ni več in z njo tudi ne tega, kar je bilo zanjo vneseno: %s. Krivina, ki jo položite na njeno mesto, to spet dobi, dokler je delovni prostor odprt.</translation></message>
    <message><source>51133</source><translation>T%d ima to, kar je bilo vneseno za krivino, ki je bila tam prej: %s.</translation></message>
    <message><source>51134</source><translation>razširitev %.2lf m znotraj in %.2lf m zunaj</translation></message>
    <message><source>51135</source><translation>prečni naklon %.1lf %%, za krivino %.1lf %%</translation></message>
    <message><source>51136</source><translation>nadvišanje %.0lf mm</translation></message>
    <message><source>51137</source><translation>Krivine T%d ni več in z njo tudi ne tega, kar je bilo zanjo vneseno: %s.</translation></message>
    <message><source>51138</source><translation>Skoraj ravne krivine, v katerih se prečni naklon na nekaj metrih obrne in vrne: %d, prva je T%d v %s, kjer rob ceste skoči za %.2lf m. Dajte jim večji polmer ali pa zanje vnesite prečni naklon prem.</translation></message>
    <message><source>51139</source><translation>Krivine, ki padajo navzven, ker je tam vnesen prečni naklon od stacionaže do stacionaže: %d, prva je T%d v %s z %.1lf %%. Če naj velja naklon krivine, uredite tam prečne naklone.</translation></message>
    <message><source>51216</source><translation>Krivine, ki se začnejo ali končajo s cesto, del njihovega vijačenja pa leži onkraj nje: %d, prva je T%d v %s, kjer leži rob ceste %.2lf m više ali niže kot v krivini. Če gre cesta tam naprej v krivini, izberite za to vijačenje »Ob loku« v listu krivine, stran »Prečni sklon«.</translation></message>
    <message><source>51144</source><translation>Krivine, pri katerih se prečni naklon spremeni na eni sami stacionaži, ker ni prehodnice: %d, prva je T%d v %s, kjer rob ceste skoči za %.2lf m. Dajte jim prehodnice ali pa vnesite dolžine vijačenja v listu krivine, stran »Prečni sklon«.</translation></message>
    <message><source>51218</source><translation>Od %s, kjer se vneseni prečni naklon %.2lf %% konča, do %s se cesta obrne nazaj v svojega: rob se tam dvigne ali spusti za %.2lf m. Če naj vneseni velja do %s, izbrišite ta odsek in ga vnesite na novo do tja, sicer pa pustite cesti več prostora za prehod.</translation></message>
</context>
</TS>
