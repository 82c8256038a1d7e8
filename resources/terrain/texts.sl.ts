<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl">
<context>
    <name>texts</name>
    <message>
        <source>102</source>
        <translation>Nova točka, ali vmesna med dvema točkama [Nove/Obstoječe]</translation>
    </message>
    <message>
        <source>103</source>
        <translation>Nove Obstoječe _ Nove Obstojece</translation>
    </message>
    <message>
        <source>104</source>
        <translation>Druga izbrana entiteta ni točka terena.</translation>
    </message>
    <message>
        <source>105</source>
        <translation>Lega nove točke med njima</translation>
    </message>
    <message>
        <source>106</source>
        <translation>Oznaka</translation>
    </message>
    <message>
        <source>107</source>
        <translation>Opis</translation>
    </message>
    <message>
        <source>108</source>
        <translation>Prva točka</translation>
    </message>
    <message>
        <source>109</source>
        <translation>Druga točka</translation>
    </message>
    <message>
        <source>110</source>
        <translation>Višina</translation>
    </message>
    <message>
        <source>111</source>
        <translation>Pravokotnica od tam ne pade med točki.</translation>
    </message>
    <message>
        <source>112</source>
        <translation>Prva izbrana entiteta ni točka terena.</translation>
    </message>
    <message>
        <source>113</source>
        <translation>Površina nima točk.</translation>
    </message>
    <message>
        <source>115</source>
        <translation>Najprej izberite skupino točk.</translation>
    </message>
    <message>
        <source>116</source>
        <translation>Skupina je izbrisana.</translation>
    </message>
    <message>
        <source>495</source>
        <translation>Višine, ki ste jih vpisali sami in so bile izbrisane s točkami. Ko bodo točke spet uvožene, jih vpišite znova (x, y, višina, ime):%s</translation>
    </message>
    <message>
        <source>120</source>
        <translation>Izberite točke in črte terena</translation>
    </message>
    <message>
        <source>121</source>
        <translation>Izvoz točk</translation>
    </message>
    <message>
        <source>122</source>
        <translation>Izberite narisane točke terena</translation>
    </message>
    <message>
        <source>482</source>
        <translation>Izberite narisane točke in črte terena</translation>
    </message>
    <message>
        <source>123</source>
        <translation>Izberite 3D prelomnice</translation>
    </message>
    <message>
        <source>124</source>
        <translation>Dodane 3D prelomnice:</translation>
    </message>
    <message>
        <source>125</source>
        <translation>Izberite narisano točko terena</translation>
    </message>
    <message>
        <source>126</source>
        <translation>Izberite narisane črte terena</translation>
    </message>
    <message>
        <source>127</source>
        <translation>Izberite bloke s točkami terena</translation>
    </message>
    <message>
        <source>128</source>
        <translation>Ali naj bodo izbrane črte prelomnice? [Da/Ne]</translation>
    </message>
    <message>
        <source>129</source>
        <translation>Črte, ki so postale prelomnice: %ld</translation>
    </message>
    <message>
        <source>130</source>
        <translation>Črte, ki niso več prelomnice: %ld</translation>
    </message>
    <message>
        <source>131</source>
        <translation>Vpišite ime bloka.</translation>
    </message>
    <message>
        <source>133</source>
        <translation>Točka je spremenjena.</translation>
    </message>
    <message>
        <source>134</source>
        <translation>Izbrana entiteta ni točka terena.</translation>
    </message>
    <message>
        <source>135</source>
        <translation>Izbrisane točke in črte: %ld</translation>
    </message>
    <message>
        <source>136</source>
        <translation>Višina terena: %.3lf m</translation>
    </message>
    <message>
        <source>138</source>
        <translation>Tukaj teren nima višine.</translation>
    </message>
    <message>
        <source>178</source>
        <translation>Pregledane entitete</translation>
    </message>
    <message>
        <source>237</source>
        <translation>Najnižja višina, ki se upošteva</translation>
    </message>
    <message>
        <source>273</source>
        <translation>Ali naj prejšnje 3D prelomnice ostanejo? [Da/Ne]</translation>
    </message>
    <message>
        <source>274</source>
        <translation>Da Ne _ Da Ne</translation>
    </message>
    <message>
        <source>276</source>
        <translation>Datoteke ni bilo mogoče zapisati do konca.</translation>
    </message>
    <message>
        <source>277</source>
        <translation>Datoteka ni dostopna.</translation>
    </message>
    <message>
        <source>278</source>
        <translation>Datoteka je poškodovana in je ni mogoče prebrati.</translation>
    </message>
    <message>
        <source>279</source>
        <translation>Datoteko je zapisala novejša različica programa.</translation>
    </message>
    <message>
        <source>280</source>
        <translation>To ni projekt terena.</translation>
    </message>
    <message>
        <source>281</source>
        <translation>Projekt terena ni shranjen.</translation>
    </message>
    <message>
        <source>282</source>
        <translation>Projekt terena je spremenjen. Ali ga želite shraniti?</translation>
    </message>
    <message>
        <source>283</source>
        <translation>Teren</translation>
    </message>
    <message>
        <source>284</source>
        <translation>Projekt terena</translation>
    </message>
    <message>
        <source>285</source>
        <translation>Uvozi točke in črte iz risbe</translation>
    </message>
    <message>
        <source>286</source>
        <translation>Uvozi točke iz blokov</translation>
    </message>
    <message>
        <source>287</source>
        <translation>Uvozi točke iz datoteke</translation>
    </message>
    <message>
        <source>288</source>
        <translation>Dodaj točke</translation>
    </message>
    <message>
        <source>289</source>
        <translation>Izbriši točke</translation>
    </message>
    <message>
        <source>290</source>
        <translation>Popravi točko</translation>
    </message>
    <message>
        <source>291</source>
        <translation>Nariši točke in črte</translation>
    </message>
    <message>
        <source>292</source>
        <translation>Nariši trikotnike</translation>
    </message>
    <message>
        <source>293</source>
        <translation>Pobriši izris</translation>
    </message>
    <message>
        <source>294</source>
        <translation>Višina v točki</translation>
    </message>
    <message>
        <source>305</source>
        <translation>Najvišja višina, ki se upošteva</translation>
    </message>
    <message>
        <source>306</source>
        <translation>Najdene entitete s terenom: %ld od %ld</translation>
    </message>
    <message>
        <source>494</source>
        <translation>Preskočene entitete: %ld. Teren nastane iz točk, 3D ploskev, blokov, črt in polilinij, ne pa iz besedil, zlepkov, lokov in krogov.</translation>
    </message>
    <message>
        <source>307</source>
        <translation>Izpuščene entitete: %ld, ker niso med višinama %.3lf in %.3lf m</translation>
    </message>
    <message>
        <source>308</source>
        <translation>Dodane točke: %ld, črte: %ld</translation>
    </message>
    <message>
        <source>309</source>
        <translation>Višine: od %.3lf do %.3lf m</translation>
    </message>
    <message>
        <source>310</source>
        <translation>Najdeni bloki: %ld med %ld izbranimi entitetami</translation>
    </message>
    <message>
        <source>311</source>
        <translation>Izpuščeni bloki: %ld, ker niso med višinama %.3lf in %.3lf m</translation>
    </message>
    <message>
        <source>313</source>
        <translation>Dodane točke: %ld</translation>
    </message>
    <message>
        <source>314</source>
        <translation>Teren 2</translation>
    </message>
    <message>
        <source>316</source>
        <translation>Površina je izbrisana.</translation>
    </message>
    <message>
        <source>317</source>
        <translation>Izris terena</translation>
    </message>
    <message>
        <source>318</source>
        <translation>Triangulacija</translation>
    </message>
    <message>
        <source>400</source>
        <translation>Najprej izberite površino v drevesu.</translation>
    </message>
    <message>
        <source>401</source>
        <translation>Površina še nima točk.</translation>
    </message>
    <message>
        <source>402</source>
        <translation>To površino urejate v civilni izdaji, kjer je narejena.</translation>
    </message>
    <message>
        <source>403</source>
        <translation>Mreža višin se tu ne ureja.</translation>
    </message>
    <message>
        <source>404</source>
        <translation>Skupina je prazna.</translation>
    </message>
    <message>
        <source>405</source>
        <translation>Ukazi te površine so v njenem meniju (desni klik).</translation>
    </message>
    <message>
        <source>406</source>
        <translation>Na voljo ni nobene civilne površine.</translation>
    </message>
    <message>
        <source>407</source>
        <translation>Obstoječe površine ni mogoče spremeniti v to vrsto.</translation>
    </message>
    <message>
        <source>408</source>
        <translation>Projekt še nima površin. Novo naredite v meniju projekta (desni klik).</translation>
    </message>
    <message>
        <source>409</source>
        <translation>Izpuščene vrstice: %ld. Prva je vrstica %ld: "%s". Pričakovana oblika je "x y z" ali "ime x y z opis", z decimalno piko.</translation>
    </message>
    <message>
        <source>410</source>
        <translation>Izpuščene točke: %ld, ker na njihovem mestu stoji točka z drugo višino. Prva je vrstica %ld: "%s". Če jih popravljajo, izbrišite tamkajšnje točke in uvozite znova.</translation>
    </message>
    <message>
        <source>411</source>
        <translation>Izpuščene vrstice: %ld. Prva je vrstica %ld: "%s". Pričakovana oblika je "x y z", z decimalno piko.</translation>
    </message>
    <message>
        <source>412</source>
        <translation>Izpuščene točke: %ld, ker na njihovem mestu stoji točka z drugo višino. Prva je na %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>413</source>
        <translation>Izpuščene točke: %ld, ker so njihove koordinate prevelike. Prva je na %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>414</source>
        <translation>Izpuščene prelomnice: %ld, ker na mestu njihovega oglišča stoji točka z drugo višino. Prvo tako mesto je %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>415</source>
        <translation>Izpuščeni navpični deli črt: %ld, ker ima teren na enem mestu eno višino. Prvi je na %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>416</source>
        <translation>Izpuščeni bloki: %ld, ker njihova višina ni število. Prvi je na %.3lf, %.3lf: "%s".</translation>
    </message>
    <message>
        <source>417</source>
        <translation>Oglišča črt, ki so dobila višino točke na njihovem mestu: %ld. Prvo je na %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>418</source>
        <translation>Prelomnici se križata na %.3lf, %.3lf z višinama %.3lf in %.3lf m. Teren ima tam prvo.</translation>
    </message>
    <message>
        <source>419</source>
        <translation>Izpuščene entitete: %ld, ker kažejo objekte tega delovnega prostora ali teren sam. Če naj bodo teren, jih prej kopirajte.</translation>
    </message>
    <message>
        <source>420</source>
        <translation>Točk ni mogoče narisati: risba nima bloka »%s«, datoteke »%s«, iz katere bi ga vzeli, pa ni.</translation>
    </message>
    <message>
        <source>430</source>
        <translation>Teren je shranjen: %s</translation>
    </message>
    <message>
        <source>32796</source>
        <translation>Ime bloka</translation>
    </message>
    <message>
        <source>33151</source>
        <translation>Atribut z višino</translation>
    </message>
    <message>
        <source>33152</source>
        <translation>Atribut z oznako</translation>
    </message>
    <message>
        <source>33153</source>
        <translation>Atribut z opisom</translation>
    </message>
    <message>
        <source>50000</source>
        <translation>Prebranih točk: %ld</translation>
    </message>
    <message>
        <source>50001</source>
        <translation>Iz datoteke '%s' ni bila prevzeta nobena točka.</translation>
    </message>
    <message>
        <source>490</source>
        <translation>Zapisane točke: %ld</translation>
    </message>
    <message>
        <source>491</source>
        <translation>Prelomnice, ki jih datoteka točk ne more vsebovati: %ld. Brez njih ima teren ob njih druge višine.</translation>
    </message>
    <message>
        <source>50002</source>
        <translation>Izberi točko</translation>
    </message>
    <message>
        <source>50003</source>
        <translation>Izrisanih točk: %ld</translation>
    </message>
    <message>
        <source>50005</source>
        <translation>Odstranjenih točk: %ld</translation>
    </message>
    <message>
        <source>50006</source>
        <translation>Ni površine.</translation>
    </message>
    <message>
        <source>50007</source>
        <translation>Izberi točke, ki jih odstranim iz površine</translation>
    </message>
    <message>
        <source>50008</source>
        <translation>Izbrana ni nobena entiteta.</translation>
    </message>
    <message>
        <source>50009</source>
        <translation>Izberi meje območij</translation>
    </message>
    <message>
        <source>50010</source>
        <translation>Izbrana ni nobena linija.</translation>
    </message>
    <message>
        <source>50011</source>
        <translation>Izberi zaprto polilinijo.</translation>
    </message>
    <message>
        <source>461</source>
        <translation>linija</translation>
    </message>
    <message>
        <source>462</source>
        <translation>izbrane točke površine %s</translation>
    </message>
    <message>
        <source>463</source>
        <translation>%d točk datoteke ima višine, kakršnih teren nima. Izpuščene so.</translation>
    </message>
    <message>
        <source>464</source>
        <translation>Točke, ki jih je teren že imel: %ld</translation>
    </message>
    <message>
        <source>483</source>
        <translation>Točke s popravljeno kodo: %ld</translation>
    </message>
    <message>
        <source>485</source>
        <translation>Od teh zdaj štejejo za teren, prej pa niso: %ld. Prva je na %.3lf, %.3lf. Če stoji na drogu ali tirnici, jim vrnite prejšnje kode.</translation>
    </message>
    <message>
        <source>486</source>
        <translation>Točke, ki zaradi prejšnjih kod še naprej ne štejejo za teren, čeprav ima posnetek na mestu teh kod številke: %ld. Prva je na %.3lf, %.3lf. Če leži na terenu, ji popravite kodo.</translation>
    </message>
    <message>
        <source>465</source>
        <translation>Točke, ki so spet prišle pod svojimi imeni ter imajo nova mesta in višine: %ld</translation>
    </message>
    <message>
        <source>466</source>
        <translation>Izmera kot celota se je premaknila za %.2lf m.</translation>
    </message>
    <message>
        <source>492</source>
        <translation>Vsaj polovica teh točk je zdaj za vsaj %.0lf m višja ali nižja. Če so v datoteki namesto višin drugi podatki, uvozite znova prejšnjo.</translation>
    </message>
    <message>
        <source>467</source>
        <translation>Prelomnice, ki so spet prišle in so na mestu prejšnjih: %ld</translation>
    </message>
    <message>
        <source>468</source>
        <translation>Prelomnice, ki tečejo ob kateri od prejšnjih: %ld. Prva je na %.3lf, %.3lf. Če jo popravljajo, pri »Prelomnice iz risbe« izberite »Nariši črte«, z »Izbriši točke« izbrišite tam obe in uvozite to risbo znova.</translation>
    </message>
    <message>
        <source>471</source>
        <translation>Nove točke nad prejšnjim terenom ali pod njim: %ld. Najbolj, za %.2lf m, odstopa točka na %.3lf, %.3lf. Kjer ste prejšnje točke in prelomnice izbrisali, je to le ravna črta čez vrzel. Drugod ostanejo: če se je teren spremenil, jih tam izbrišite in uvozite znova.</translation>
    </message>
    <message>
        <source>487</source>
        <translation>Druga mesta s takimi točkami: %ld. Najbolj odstopajo: %s.</translation>
    </message>
    <message>
        <source>489</source>
        <translation>Točke prejšnjega terena, ki štrlijo med novimi: %ld, in prelomnice: %ld. Najbolj, za %.2lf m, odstopa od novega terena mesto na %.3lf, %.3lf. Če se je teren tam spremenil, jih izbrišite.</translation>
    </message>
    <message>
        <source>479</source>
        <translation>Točke, ki jih imajo prečni profili ali linije terena na drugih višinah: %ld. Če jih ta izmera popravlja, jo uvozite tudi tam.</translation>
    </message>
    <message>
        <source>472</source>
        <translation>Točke prejšnje izmere, ki jih v tej ni in ostanejo: %ld. Prva je %s na %.3lf, %.3lf. Če so bile napačne, jih izbrišite.</translation>
    </message>
    <message>
        <source>484</source>
        <translation>Točke, ki so bile izbrisane in so spet prišle: %ld. Prva je na %.3lf, %.3lf. Če so bile napačne, jih spet izbrišite.</translation>
    </message>
    <message>
        <source>480</source>
        <translation>Točke, katerih imena imajo prejšnje točke drugje: %ld. Prva je %s, tudi na %.3lf, %.3lf. Ostanejo oboje: če so bile prejšnje napačne, jih izbrišite. Če ležijo med pravilnimi, izberite »Izbriši točke skupine« in znova uvozite vse pravilne datoteke.</translation>
    </message>
    <message>
        <source>481</source>
        <translation>Oglišča prelomnic, ki ob popravljenih točkah ali med njimi ohranijo prejšnja mesta in višine: %ld. Prvo je na %.3lf, %.3lf. Če so bile prelomnice narisane po prejšnji izmeri, jih izbrišite in uvozite popravljene.</translation>
    </message>
    <message>
        <source>473</source>
        <translation>Točke, ki ležijo približno %.0lf km od vseh drugih: %ld. Prva je na %.3lf, %.3lf. Teren sega do njih. Če sta tam vzhod (x) in sever (y) zamenjana ali napačna, te točke izbrišite in jih uvozite znova.</translation>
    </message>
    <message>
        <source>476</source>
        <translation>Točke, ki imajo kodo droga in stojijo več kot 2 m nad terenom ob sebi: %ld, prva na %.3lf, %.3lf. Ne štejejo za teren. Rob zidu ali brežine potrebuje drugo kodo.</translation>
    </message>
    <message>
        <source>488</source>
        <translation>Točke, ki štejejo za teren, čeprav morda stojijo na drogu ali tirnici: %ld, prva na %.3lf, %.3lf. Če je tako, zapišite njihove kode z velikimi črkami (%s) in uvozite znova.</translation>
    </message>
    <message>
        <source>477</source>
        <translation>Točke na tirnicah, ki so bile tam že posnete: %ld (%s). Če je bil tir medtem dvignjen ali premaknjen, prejšnje izbrišite: sicer se pomešata stara in nova lega.</translation>
    </message>
    <message>
        <source>493</source>
        <translation>Črte, ki potekajo po tirnicah: %ld, prva na %.3lf, %.3lf. Tako kot tirnice ne štejejo za teren.</translation>
    </message>
    <message>
        <source>475</source>
        <translation>Ceste in vsi drugi objekti stojijo na prvi površini, %s.</translation>
    </message>
    <message>
        <source>474</source>
        <translation>Izpuščene vrstice: %ld, ker je njihova višina 0, kakor zapišejo instrumenti, kjer ni izmerjena. Prva je vrstica %ld: »%s«.</translation>
    </message>
    <message>
        <source>469</source>
        <translation>Trikotniki, od katerih ima teren le oglišča: %ld. Kjer mora slediti njihovim stranicam, jih uvozite kot prelomnice.</translation>
    </message>
    <message>
        <source>50012</source>
        <translation>Vpišite ime površine.</translation>
    </message>
    <message>
        <source>50013</source>
        <translation>Izberite površino programa Civil.</translation>
    </message>
    <message>
        <source>50014</source>
        <translation>Linija seka stranice trikotnikov: %ld</translation>
    </message>
    <message>
        <source>50020</source>
        <translation>Noben blok ni izbran. Izberite bloke, ki označujejo točke terena.</translation>
    </message>
    <message>
        <source>50021</source>
        <translation>Izbranih blokov: %ld, različnih: %ld.</translation>
    </message>
    <message>
        <source>50022</source>
        <translation>Noben izbrani blok se ne imenuje '%s'.</translation>
    </message>
    <message>
        <source>50023</source>
        <translation>Izbrani bloki nimajo atributa '%s'.</translation>
    </message>
</context>
</TS>
