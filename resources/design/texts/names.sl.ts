<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the system stores without carons, as ids or in a run in English, as the Slovenian program shows it. -->
<TS version="2.1" language="sl">
<context>
    <name>names</name>
    <!-- Folders of constants -->
    <message><source>Proga trup</source><translation>Trup proge</translation></message>
    <message><source>Avtocesta Levo</source><translation>Levo vozišče</translation></message>
    <message><source>Avtocesta Desno</source><translation>Desno vozišče</translation></message>
    <message><source>Generalno</source><translation>Splošno</translation></message>
    <message><source>Locilni Pas</source><translation>Ločilni pas</translation></message>
    <message><source>Locilni pas Generalno</source><translation>Ločilni pas, splošno</translation></message>
    <message><source>Locilni pas Levo</source><translation>Ločilni pas, levo</translation></message>
    <message><source>Locilni pas Desno</source><translation>Ločilni pas, desno</translation></message>
    <message><source>Zunanji zakljucek Levo</source><translation>Zunanji zaključek, levo</translation></message>
    <message><source>Zunanji zakljucek Desno</source><translation>Zunanji zaključek, desno</translation></message>
    <message><source>Nacin Odvodnje</source><translation>Način odvodnjavanja</translation></message>
    <message><source>Plocnik</source><translation>Pločnik</translation></message>
    <message><source>Drenaza</source><translation>Drenaža</translation></message>
    <message><source>Brezine</source><translation>Brežine</translation></message>
    <message><source>Zgoraj</source><translation>Zgornji ustroj</translation></message>
    <message><source>Tiri-Greda</source><translation>Tir in greda</translation></message>
    <!-- Constants -->
    <message><source>Min. Debelina 1</source><translation>Najmanjša debelina 1</translation></message>
    <message><source>Min. Debelina 2</source><translation>Najmanjša debelina 2</translation></message>
    <message><source>Min. Debelina Tampona 1</source><translation>Najmanjša debelina tampona 1</translation></message>
    <message><source>Min. Debelina Tampona 2</source><translation>Najmanjša debelina tampona 2</translation></message>
    <message><source>Naklon pod osnovnim asfaltom</source><translation>Naklon pod voziščem</translation></message>
    <message><source>Naklon razsiritve 1</source><translation>Naklon pod razširitvijo 1</translation></message>
    <message><source>Naklon razsiritve 2</source><translation>Naklon pod razširitvijo 2</translation></message>
    <message><source>Ukop</source><translation>V vkopu</translation></message>
    <message><source>Sirina</source><translation>Širina</translation></message>
    <message><source>Sirina Levo</source><translation>Širina levo</translation></message>
    <message><source>Sirina Desno</source><translation>Širina desno</translation></message>
    <message><source>Globina Jarka</source><translation>Globina jarka</translation></message>
    <message><source>Globina Drenaze</source><translation>Globina drenaže</translation></message>
    <message><source>Tip Locilnega Pasu</source><translation>Vrsta ločilnega pasu</translation></message>
    <message><source>Visina</source><translation>Višina</translation></message>
    <message><source>Visina Nad Cestiscem</source><translation>Višina nad voziščem</translation></message>
    <message><source>Sirina Posevnine</source><translation>Širina posnetega roba</translation></message>
    <message><source>Debelina asfalta centralnega pasu</source><translation>Debelina asfalta ločilnega pasu</translation></message>
    <message><source>Naklon Brezine</source><translation>Naklon brežine</translation></message>
    <message><source>Naklon Brezine Drenaze</source><translation>Naklon brežine drenaže</translation></message>
    <message><source>Fi</source><translation>Premer</translation></message>
    <message><source>Fi Drenaze</source><translation>Premer drenaže</translation></message>
    <message><source>Risi Drenazo</source><translation>Riši drenažo</translation></message>
    <message><source>Risi drenazo</source><translation>Riši drenažo</translation></message>
    <message><source>Odaljen. Drenaze</source><translation>Oddaljenost drenaže</translation></message>
    <message><source>Odaljen. Od Asfalta</source><translation>Oddaljenost od asfalta</translation></message>
    <message><source>Visina Drenaze</source><translation>Višina drenaže</translation></message>
    <message><source>Naklon Tampona</source><translation>Naklon tampona</translation></message>
    <message><source>Sledi Naklonu Tampona</source><translation>Sledi naklonu tampona</translation></message>
    <message><source>Naklon Tampona Vmes</source><translation>Naklon zgornjega tampona</translation></message>
    <message><source>Sledi Naklonu Tampona Vmes</source><translation>Sledi naklonu zgornjega tampona</translation></message>
    <message><source>Sirina Dna</source><translation>Širina dna</translation></message>
    <message><source>Zakljucna Kocka - sirina</source><translation>Širina zaključne kocke</translation></message>
    <message><source>Zakljucna Kocka - visina</source><translation>Višina zaključne kocke</translation></message>
    <message><source>Naklon Vkopa</source><translation>Naklon vkopa</translation></message>
    <message><source>Naklon Nasipa</source><translation>Naklon nasipa</translation></message>
    <message><source>Min. Kot</source><translation>Najmanjši naklon</translation></message>
    <message><source>Dolzina</source><translation>Dolžina</translation></message>
    <message><source>Visina Brega</source><translation>Višina brega</translation></message>
    <message><source>Polozaj Loma Tampona</source><translation>Položaj loma tampona</translation></message>
    <message><source>Lom Tampona Odaljenost</source><translation>Oddaljenost loma tampona</translation></message>
    <message><source>Naklon Nasipa Tampona</source><translation>Naklon brežine tampona</translation></message>
    <message><source>Lomi brezine ukop</source><translation>Lomi brežine vkopa</translation></message>
    <message><source>Lomi brezine nasip</source><translation>Lomi brežine nasipa</translation></message>
    <message><source>Sirina Koridorja</source><translation>Širina koridorja</translation></message>
    <message><source>Tirnica-Prag</source><translation>Tirnica in prag</translation></message>
    <message><source>Zavarovanje Grede</source><translation>Debelina grede pod pragom</translation></message>
    <message><source>Naklon Grede</source><translation>Naklon grede</translation></message>
    <message><source>Sirina Grede</source><translation>Širina grede</translation></message>
    <message><source>Sirina Planuma Levo</source><translation>Širina planuma levo</translation></message>
    <message><source>Sirina Planuma Desno</source><translation>Širina planuma desno</translation></message>
    <message><source>Naklon Planuma</source><translation>Naklon planuma</translation></message>
    <message><source>Planum Sledi Nadvisanje</source><translation>Planum sledi nadvišanju</translation></message>
    <message><source>Lom Planuma</source><translation>Lom planuma</translation></message>
    <message><source>Mejno Nadvisanje</source><translation>Mejno nadvišanje</translation></message>
    <message><source>Razsiritev Bankine</source><translation>Razširitev bankine</translation></message>
    <!-- Values of constants -->
    <message><source>Koritnica + Robnik</source><translation>Koritnica in robnik</translation></message>
    <message><source>Rob Asfalta</source><translation>Rob asfalta</translation></message>
    <message><source>UIC60 - Bet</source><translation>UIC60, betonski prag</translation></message>
    <message><source>UIC60 - Bet.</source><translation>UIC60, betonski prag</translation></message>
    <message><source>UIC60 - Les</source><translation>UIC60, lesen prag</translation></message>
    <message><source>S49 - Bet</source><translation>S49, betonski prag</translation></message>
    <message><source>S49 - Bet.</source><translation>S49, betonski prag</translation></message>
    <message><source>S49 - Les</source><translation>S49, lesen prag</translation></message>
    <!-- Quantities -->
    <message><source>Tampon1</source><translation>Tampon 1</translation></message>
    <message><source>Tampon2</source><translation>Tampon 2</translation></message>
    <message><source>Brezine levo</source><translation>Brežine levo</translation></message>
    <message><source>Brezine desno</source><translation>Brežine desno</translation></message>
    <message><source>Rocni izkop levo</source><translation>Ročni izkop levo</translation></message>
    <message><source>Rocni izkop desno</source><translation>Ročni izkop desno</translation></message>
    <message><source>Humuziranje_levo</source><translation>Humuziranje levo</translation></message>
    <message><source>Humuziranje_desno</source><translation>Humuziranje desno</translation></message>
    <message><source>Humuziranje_vkop_levo</source><translation>Humuziranje vkop levo</translation></message>
    <message><source>Humuziranje_vkop_desno</source><translation>Humuziranje vkop desno</translation></message>
    <message><source>Tampon_plocnika_levo</source><translation>Tampon pločnika levo</translation></message>
    <message><source>Tampon_plocnika_desno</source><translation>Tampon pločnika desno</translation></message>
    <message><source>Izkop_za_drenazo_levo</source><translation>Izkop za drenažo levo</translation></message>
    <message><source>Izkop_za_drenazo_desno</source><translation>Izkop za drenažo desno</translation></message>
    <!-- Lines of a cross section -->
    <message><source>Zemin</source><translation>Teren</translation></message>
    <message><source>ZEMIN</source><translation>Teren</translation></message>
    <message><source>HUMUS</source><translation>Teren brez humusa</translation></message>
    <message><source>OS1</source><translation>Točka osi</translation></message>
    <message><source>OS_TIRA</source><translation>Točka tira</translation></message>
    <message><source>OSXLINE1</source><translation>Os</translation></message>
    <message><source>NIVXLINE1</source><translation>Niveleta</translation></message>
    <message><source>OS_PLANUM</source><translation>Planum v osi</translation></message>
    <message><source>OS_PLANUM_AC_LEVO</source><translation>Levo vozišče: planum v osi</translation></message>
    <message><source>OS_PLANUM_AC_DESNO</source><translation>Desno vozišče: planum v osi</translation></message>
    <message><source>ASFALT</source><translation>Vrh asfalta</translation></message>
    <message><source>ASFALTD1</source><translation>Dno asfalta 1</translation></message>
    <message><source>ASFALTD2</source><translation>Dno asfalta 2</translation></message>
    <message><source>ASFALTD3</source><translation>Dno asfalta 3</translation></message>
    <message><source>TAMPON_VMES</source><translation>Dno zgornjega tampona</translation></message>
    <message><source>TAMPON</source><translation>Dno tampona</translation></message>
    <message><source>AC_LEVO_ASFALT</source><translation>Levo vozišče: vrh asfalta</translation></message>
    <message><source>AC_LEVO_ASFALTD1</source><translation>Levo vozišče: dno asfalta 1</translation></message>
    <message><source>AC_LEVO_ASFALTD2</source><translation>Levo vozišče: dno asfalta 2</translation></message>
    <message><source>AC_LEVO_ASFALTD3</source><translation>Levo vozišče: dno asfalta 3</translation></message>
    <message><source>ACLEVO_TAMPON_VMES</source><translation>Levo vozišče: dno zgornjega tampona</translation></message>
    <message><source>ACLEVO_TAMPON</source><translation>Levo vozišče: dno tampona</translation></message>
    <message><source>AC_DESNO_ASFALT</source><translation>Desno vozišče: vrh asfalta</translation></message>
    <message><source>AC_DESNO_ASFALTD1</source><translation>Desno vozišče: dno asfalta 1</translation></message>
    <message><source>AC_DESNO_ASFALTD2</source><translation>Desno vozišče: dno asfalta 2</translation></message>
    <message><source>AC_DESNO_ASFALTD3</source><translation>Desno vozišče: dno asfalta 3</translation></message>
    <message><source>ACDESNO_TAMPON_VMES</source><translation>Desno vozišče: dno zgornjega tampona</translation></message>
    <message><source>ACDESNO_TAMPON</source><translation>Desno vozišče: dno tampona</translation></message>
    <message><source>LOCILNI_ZATRAVITEV</source><translation>Ločilni pas: zatravitev</translation></message>
    <message><source>LOCILNI_PLOCNIK</source><translation>Ločilni pas: tlak</translation></message>
    <message><source>LOCILNI_PLOCNIK_DEB</source><translation>Ločilni pas: dno tlaka</translation></message>
    <message><source>LOCILNI_DRENAZA</source><translation>Ločilni pas: jarek drenaže</translation></message>
    <message><source>LOCILNI_DRENAZA_CEV</source><translation>Ločilni pas: drenažna cev</translation></message>
    <message><source>PLANUM</source><translation>Planum</translation></message>
    <message><source>PLANUMD1</source><translation>Planum, plast 1</translation></message>
    <message><source>PLANUMD2</source><translation>Planum, plast 2</translation></message>
    <message><source>PLANUMD3</source><translation>Planum, plast 3</translation></message>
    <message><source>GREDA</source><translation>Greda</translation></message>
    <message><source>RUVI_GRT</source><translation>Gornji rob tirnice</translation></message>
    <message><source>RUVI_DROG</source><translation>Drog</translation></message>
    <message><source>RUVI_KAVELJ</source><translation>Kavelj</translation></message>
    <message><source>SOSEDNJI_TIR</source><translation>Sosednji tir</translation></message>
    <message><source>PROBJEKTI</source><translation>Drug objekt</translation></message>
    <message><source>DNO_REGULACIJE</source><translation>Dno struge</translation></message>
    <message><source>RUVI_WATER_ELEVATION</source><translation>Kota gladine</translation></message>
    <message><source>RUVI_TR_WATER_ELEVATION</source><translation>Gladina vode</translation></message>
    <message><source>AsfaltD1</source><translation>Asfalt, plast 1</translation></message>
    <message><source>AsfaltD2</source><translation>Asfalt, plast 2</translation></message>
    <message><source>TamponVmes</source><translation>Zgornji tampon</translation></message>
    <message><source>RobnikBeton</source><translation>Temelj robnika</translation></message>
    <message><source>PlocnikKocka</source><translation>Zaključna kocka</translation></message>
    <message><source>DebPlocnik</source><translation>Plast pločnika</translation></message>
    <message><source>PlocnikTampon</source><translation>Tampon pločnika</translation></message>
    <message><source>MuldaDno</source><translation>Dno mulde</translation></message>
    <message><source>BrezinaNasip</source><translation>Brežina nasipa</translation></message>
    <message><source>NasipPosteljica</source><translation>Brežina posteljice</translation></message>
    <message><source>BrezinaVkop</source><translation>Brežina vkopa</translation></message>
    <message><source>BREZINA_LEVO</source><translation>Breg levo</translation></message>
    <message><source>BREZINA_DESNO</source><translation>Breg desno</translation></message>
    <message><source>BANKINA_LEVO</source><translation>Bankina levo</translation></message>
    <message><source>BANKINA_DESNO</source><translation>Bankina desno</translation></message>
    <message><source>BANKINA_HUMUS_LEVO</source><translation>Humus bankine levo</translation></message>
    <message><source>BANKINA_HUMUS_DESNO</source><translation>Humus bankine desno</translation></message>
    <message><source>BERMA_LEVO</source><translation>Berma levo</translation></message>
    <message><source>BERMA_DESNO</source><translation>Berma desno</translation></message>
    <message><source>BERMA_HUMUS_LEVO</source><translation>Humus berme levo</translation></message>
    <message><source>BERMA_HUMUS_DESNO</source><translation>Humus berme desno</translation></message>
    <message><source>BREZINA_VKOP_LEVO</source><translation>Brežina vkopa levo</translation></message>
    <message><source>BREZINA_VKOP_DESNO</source><translation>Brežina vkopa desno</translation></message>
    <message><source>BREZINA_VKOP_HUMUS_LEVO</source><translation>Humus brežine vkopa levo</translation></message>
    <message><source>BREZINA_VKOP_HUMUS_DESNO</source><translation>Humus brežine vkopa desno</translation></message>
    <message><source>BREZINA_NASIP_LEVO</source><translation>Brežina nasipa levo</translation></message>
    <message><source>BREZINA_NASIP_DESNO</source><translation>Brežina nasipa desno</translation></message>
    <message><source>BREZINA_NASIP_HUMUS_LEVO</source><translation>Humus brežine nasipa levo</translation></message>
    <message><source>BREZINA_NASIP_HUMUS_DESNO</source><translation>Humus brežine nasipa desno</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_LEVO</source><translation>Brežina posteljice levo</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_DESNO</source><translation>Brežina posteljice desno</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_HUMUS_LEVO</source><translation>Humus brežine posteljice levo</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_HUMUS_DESNO</source><translation>Humus brežine posteljice desno</translation></message>
    <message><source>JAREK_LEVO</source><translation>Jarek levo</translation></message>
    <message><source>JAREK_DESNO</source><translation>Jarek desno</translation></message>
    <message><source>MULDA_LEVO</source><translation>Mulda levo</translation></message>
    <message><source>MULDA_DESNO</source><translation>Mulda desno</translation></message>
    <message><source>MULDA_DNO_LEVO</source><translation>Dno mulde levo</translation></message>
    <message><source>MULDA_DNO_DESNO</source><translation>Dno mulde desno</translation></message>
    <message><source>MULDA_LEVIROB_LEVO</source><translation>Levi rob mulde levo</translation></message>
    <message><source>MULDA_LEVIROB_DESNO</source><translation>Levi rob mulde desno</translation></message>
    <message><source>MULDA_DESNIROB_LEVO</source><translation>Desni rob mulde levo</translation></message>
    <message><source>MULDA_DESNIROB_DESNO</source><translation>Desni rob mulde desno</translation></message>
    <message><source>DRENAZA_LEVO</source><translation>Jarek drenaže levo</translation></message>
    <message><source>DRENAZA_DESNO</source><translation>Jarek drenaže desno</translation></message>
    <message><source>DRENAZA_CEV_LEVO</source><translation>Drenažna cev levo</translation></message>
    <message><source>DRENAZA_CEV_DESNO</source><translation>Drenažna cev desno</translation></message>
    <message><source>ZASIP_DESNE_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Zasip desno od drenaže, levo</translation></message>
    <message><source>ZASIP_DESNE_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Zasip desno od drenaže, desno</translation></message>
    <message><source>ZASIP_LEVE_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Zasip levo od drenaže, levo</translation></message>
    <message><source>ZASIP_LEVE_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Zasip levo od drenaže, desno</translation></message>
    <message><source>KORITNICA_LEVO</source><translation>Koritnica levo</translation></message>
    <message><source>KORITNICA_DESNO</source><translation>Koritnica desno</translation></message>
    <message><source>ROBNIK_LEVO</source><translation>Robnik levo</translation></message>
    <message><source>ROBNIK_DESNO</source><translation>Robnik desno</translation></message>
    <message><source>ROBNIK_BETON_LEVO</source><translation>Temelj robnika levo</translation></message>
    <message><source>ROBNIK_BETON_DESNO</source><translation>Temelj robnika desno</translation></message>
    <message><source>PLOCNIK_LEVO</source><translation>Pločnik levo</translation></message>
    <message><source>PLOCNIK_DESNO</source><translation>Pločnik desno</translation></message>
    <message><source>PLOCNIK_DEB_LEVO</source><translation>Dno pločnika levo</translation></message>
    <message><source>PLOCNIK_DEB_DESNO</source><translation>Dno pločnika desno</translation></message>
    <message><source>PLOCNIK_DEB2_LEVO</source><translation>Dno pločnika 2 levo</translation></message>
    <message><source>PLOCNIK_DEB2_DESNO</source><translation>Dno pločnika 2 desno</translation></message>
    <message><source>PLOCNIK_TAMPON_LEVO</source><translation>Dno tampona pločnika levo</translation></message>
    <message><source>PLOCNIK_TAMPON_DESNO</source><translation>Dno tampona pločnika desno</translation></message>
    <message><source>PLOCNIK_KOCKA_LEVO</source><translation>Zaključna kocka levo</translation></message>
    <message><source>PLOCNIK_KOCKA_DESNO</source><translation>Zaključna kocka desno</translation></message>
    <message><source>PLOCNIK_KOCKA_BETON_LEVO</source><translation>Temelj zaključne kocke levo</translation></message>
    <message><source>PLOCNIK_KOCKA_BETON_DESNO</source><translation>Temelj zaključne kocke desno</translation></message>
    <message><source>LOCILNI_BANKINA_LEVO</source><translation>Ločilni pas: bankina levo</translation></message>
    <message><source>LOCILNI_BANKINA_DESNO</source><translation>Ločilni pas: bankina desno</translation></message>
    <message><source>LOCILNI_KORITNICA_LEVO</source><translation>Ločilni pas: koritnica levo</translation></message>
    <message><source>LOCILNI_KORITNICA_DESNO</source><translation>Ločilni pas: koritnica desno</translation></message>
    <message><source>LOCILNI_ROBNIK_LEVO</source><translation>Ločilni pas: robnik levo</translation></message>
    <message><source>LOCILNI_ROBNIK_DESNO</source><translation>Ločilni pas: robnik desno</translation></message>
    <message><source>LOCILNI_ROBNIK_BETON_LEVO</source><translation>Ločilni pas: temelj robnika levo</translation></message>
    <message><source>LOCILNI_ROBNIK_BETON_DESNO</source><translation>Ločilni pas: temelj robnika desno</translation></message>
    <message><source>LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Ločilni pas: zasip drenaže levo</translation></message>
    <message><source>LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Ločilni pas: zasip drenaže desno</translation></message>
    <message><source>GREDA_BREG_LEVO</source><translation>Brežina grede levo</translation></message>
    <message><source>GREDA_BREG_DESNO</source><translation>Brežina grede desno</translation></message>
    <message><source>PLOCNIK_TAMPON2_VMES_LEVO</source><translation>Dno zgornjega tampona pločnika levo</translation></message>
    <message><source>PLOCNIK_TAMPON_VMES_DESNO</source><translation>Dno zgornjega tampona pločnika desno</translation></message>
    <!-- Labels and dimensions of a cross section -->
    <message><source>__USER_OPIS</source><translation>Lasten opis</translation></message>
    <message><source>__Opis_BlockOpis</source><translation>Opis: profil</translation></message>
    <message><source>__Opis_BlockKolicine</source><translation>Opis: količine</translation></message>
    <message><source>__Opis_KotaTamponNaklon</source><translation>Opis: naklon tampona</translation></message>
    <message><source>__Opis_GRT</source><translation>Opis: gornji rob tirnice</translation></message>
    <message><source>__Opis_Tirnica</source><translation>Tirnici in prag</translation></message>
    <message><source>__Opis_KotaPlanumNaklon</source><translation>Opis: naklon planuma</translation></message>
    <message><source>__Opis_PlanumVOsi</source><translation>Opis: planum v osi</translation></message>
    <message><source>__Opis_TamponVOsi</source><translation>Opis: tampon v osi</translation></message>
    <message><source>__Opis_Tirnica_ObstTir</source><translation>Obstoječi tir: tirnici in prag</translation></message>
    <message><source>__Opis_GRT_ObstTir_Levo</source><translation>Obstoječi tir: gornji rob leve tirnice</translation></message>
    <message><source>__Opis_GRT_ObstTir_Desno</source><translation>Obstoječi tir: gornji rob desne tirnice</translation></message>
    <message><source>__Opis_ObstTir_Zamik</source><translation>Obstoječi tir: premik</translation></message>
    <message><source>__Opis_ObstTir_Visinska_Razlika</source><translation>Obstoječi tir: dvig</translation></message>
    <message><source>__Opis_DrogOddaljenost</source><translation>Kota: drog</translation></message>
    <message><source>__Opis_KotaKavelj</source><translation>Opis: kavelj</translation></message>
    <message><source>__Opis_DimenzijaZunanjiTrup</source><translation>Kota: trup</translation></message>
    <message><source>__Opis_DimenzijaHodniki</source><translation>Kota: pločniki</translation></message>
    <message><source>__Opis_DimenzijaVozisce</source><translation>Kota: vozišče</translation></message>
    <message><source>__Opis_DimenzijaLeviPas</source><translation>Kota: pas levo</translation></message>
    <message><source>__Opis_DimenzijaDesniPas</source><translation>Kota: pas desno</translation></message>
    <message><source>__Opis_DimenzijaLeviPasRaz1</source><translation>Kota: razširitev 1 levo</translation></message>
    <message><source>__Opis_DimenzijaDesniPasRaz1</source><translation>Kota: razširitev 1 desno</translation></message>
    <message><source>__Opis_DimenzijaLeviPasRaz2</source><translation>Kota: razširitev 2 levo</translation></message>
    <message><source>__Opis_DimenzijaDesniPasRaz2</source><translation>Kota: razširitev 2 desno</translation></message>
    <message><source>__Opis_KotaPlanumLevo</source><translation>Opis: rob planuma levo</translation></message>
    <message><source>__Opis_KotaPlanumDesno</source><translation>Opis: rob planuma desno</translation></message>
    <message><source>__Opis_KotaDnoJarkaLevo</source><translation>Opis: dno jarka levo</translation></message>
    <message><source>__Opis_KotaDnoJarkaDesno</source><translation>Opis: dno jarka desno</translation></message>
    <message><source>__Opis_DimenzijaPlanumLevo</source><translation>Kota: planum levo</translation></message>
    <message><source>__Opis_DimenzijaPlanumDesno</source><translation>Kota: planum desno</translation></message>
    <message><source>__Opis_DimenzijaJarekLevo</source><translation>Kota: jarek levo</translation></message>
    <message><source>__Opis_DimenzijaJarekDesno</source><translation>Kota: jarek desno</translation></message>
    <message><source>__Opis_DimenzijaBrezinaLevo</source><translation>Kota: brežina levo</translation></message>
    <message><source>__Opis_DimenzijaBrezinaDesno</source><translation>Kota: brežina desno</translation></message>
    <message><source>__Opis_DimenzijaPlocnikAliMuldaLevo</source><translation>Kota: pločnik ali mulda levo</translation></message>
    <message><source>__Opis_DimenzijaPlocnikAliMuldaDesno</source><translation>Kota: pločnik ali mulda desno</translation></message>
    <message><source>__Opis_DimenzijaPlocnikKockaLevo</source><translation>Kota: zaključna kocka levo</translation></message>
    <message><source>__Opis_DimenzijaPlocnikKockaDesno</source><translation>Kota: zaključna kocka desno</translation></message>
    <message><source>__Opis_DimenzijaRigolLevo</source><translation>Kota: koritnica levo</translation></message>
    <message><source>__Opis_DimenzijaRigolDesno</source><translation>Kota: koritnica desno</translation></message>
    <message><source>__Opis_DimenzijaBermaLevo</source><translation>Kota: berma levo</translation></message>
    <message><source>__Opis_DimenzijaBermaDesno</source><translation>Kota: berma desno</translation></message>
    <message><source>__Opis_DimenzijaBankinaLevo</source><translation>Kota: bankina levo</translation></message>
    <message><source>__Opis_DimenzijaBankinaDesno</source><translation>Kota: bankina desno</translation></message>
    <message><source>__Opis_KotaVkopLevoNaklon</source><translation>Opis: brežina vkopa levo</translation></message>
    <message><source>__Opis_KotaVkopDesnoNaklon</source><translation>Opis: brežina vkopa desno</translation></message>
    <message><source>__Opis_KotaNasipLevoNaklon</source><translation>Opis: brežina nasipa levo</translation></message>
    <message><source>__Opis_KotaNasipDesnoNaklon</source><translation>Opis: brežina nasipa desno</translation></message>
    <!-- Signs and road marks -->
    <message><source>Odvzem_prednosti</source><translation>Odvzem prednosti</translation></message>
    <message><source>Omejitev_30</source><translation>Omejitev 30</translation></message>
    <message><source>Omejitev_50</source><translation>Omejitev 50</translation></message>
    <message><source>Omejitev_70</source><translation>Omejitev 70</translation></message>
    <message><source>Prednostna_cesta</source><translation>Prednostna cesta</translation></message>
    <message><source>Prehod_za_pesce</source><translation>Prehod za pešce</translation></message>
    <message><source>Puscica_desno</source><translation>Puščica desno</translation></message>
    <message><source>Puscica_levo</source><translation>Puščica levo</translation></message>
    <message><source>Puscica_naravnost</source><translation>Puščica naravnost</translation></message>
    <message><source>Puscica_naravnost_desno</source><translation>Puščica naravnost in desno</translation></message>
    <message><source>Puscica_naravnost_levo</source><translation>Puščica naravnost in levo</translation></message>
    <message><source>Talne</source><translation>Talne označbe</translation></message>
    <!-- Rows of the tables under the profile and the cross sections -->
    <message><source>Section</source><translation>Ime profila</translation></message>
    <message><source>Station</source><translation>Stacionaža</translation></message>
    <message><source>Ground level</source><translation>Kote terena</translation></message>
    <message><source>Design level</source><translation>Kote nivelete</translation></message>
    <message><source>Bed level</source><translation>Kota dna</translation></message>
    <message><source>Water level</source><translation>Kota gladine</translation></message>
    <message><source>Horizontal geometry</source><translation>Preme in krivine</translation></message>
    <message><source>Grades</source><translation>Vzdolžni nakloni</translation></message>
    <message><source>Superelevation</source><translation>Vijačenje</translation></message>
    <message><source>Cross-falls</source><translation>Prečni nagibi</translation></message>
    <message><source>Left asphalt edge</source><translation>Levi rob vozišča</translation></message>
    <message><source>Right asphalt edge</source><translation>Desni rob vozišča</translation></message>
    <message><source>Left pavement edge</source><translation>Levi rob vozišča</translation></message>
    <message><source>Right pavement edge</source><translation>Desni rob vozišča</translation></message>
    <!-- New projects and folders -->
    <message><source>New project</source><translation>Nov projekt</translation></message>
    <message><source>New folder</source><translation>Nova mapa</translation></message>
</context>
</TS>
