<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the system stores in Slovenian, as the English program shows it. -->
<TS version="2.1" language="en">
<context>
    <name>names</name>
    <!-- Folders of constants -->
    <message><source>Konstante</source><translation>Constants</translation></message>
    <message><source>Cesta</source><translation>Road</translation></message>
    <message><source>Proga trup</source><translation>Track bed</translation></message>
    <message><source>Avtocesta</source><translation>Motorway</translation></message>
    <message><source>Avtocesta Levo</source><translation>Left carriageway</translation></message>
    <message><source>Avtocesta Desno</source><translation>Right carriageway</translation></message>
    <message><source>Generalno</source><translation>General</translation></message>
    <message><source>Levo</source><translation>Left</translation></message>
    <message><source>Desno</source><translation>Right</translation></message>
    <message><source>Asfalt</source><translation>Asphalt</translation></message>
    <message><source>Tampon</source><translation>Base course</translation></message>
    <message><source>Planum</source><translation>Formation</translation></message>
    <message><source>Humus</source><translation>Topsoil</translation></message>
    <message><source>Locilni Pas</source><translation>Median</translation></message>
    <message><source>Locilni pas Generalno</source><translation>Median, general</translation></message>
    <message><source>Locilni pas Levo</source><translation>Median, left</translation></message>
    <message><source>Locilni pas Desno</source><translation>Median, right</translation></message>
    <message><source>Zunanji zakljucek Levo</source><translation>Outer edge, left</translation></message>
    <message><source>Zunanji zakljucek Desno</source><translation>Outer edge, right</translation></message>
    <message><source>Nacin Odvodnje</source><translation>Kind of drainage</translation></message>
    <message><source>Plocnik</source><translation>Sidewalk</translation></message>
    <message><source>Koritnica</source><translation>Gutter</translation></message>
    <message><source>Robnik</source><translation>Kerb</translation></message>
    <message><source>Mulda</source><translation>Dished gutter</translation></message>
    <message><source>Drenaza</source><translation>Drain</translation></message>
    <message><source>Jarek</source><translation>Ditch</translation></message>
    <message><source>Brezine</source><translation>Slopes</translation></message>
    <message><source>Berma</source><translation>Berm</translation></message>
    <message><source>Bankina</source><translation>Shoulder</translation></message>
    <message><source>Ocejanje</source><translation>Draining</translation></message>
    <message><source>Koridor</source><translation>Corridor</translation></message>
    <message><source>Zgoraj</source><translation>Superstructure</translation></message>
    <message><source>Tiri-Greda</source><translation>Track and ballast</translation></message>
    <!-- Constants -->
    <message><source>Debelina</source><translation>Thickness</translation></message>
    <message><source>Debelina 1</source><translation>Thickness 1</translation></message>
    <message><source>Debelina 2</source><translation>Thickness 2</translation></message>
    <message><source>Debelina 3</source><translation>Thickness 3</translation></message>
    <message><source>Min. Debelina 1</source><translation>Min. thickness 1</translation></message>
    <message><source>Min. Debelina 2</source><translation>Min. thickness 2</translation></message>
    <message><source>Min. Debelina Tampona 1</source><translation>Min. base thickness 1</translation></message>
    <message><source>Min. Debelina Tampona 2</source><translation>Min. base thickness 2</translation></message>
    <message><source>Naklon pod osnovnim asfaltom</source><translation>Fall under the carriageway</translation></message>
    <message><source>Naklon razsiritve 1</source><translation>Fall under widening 1</translation></message>
    <message><source>Naklon razsiritve 2</source><translation>Fall under widening 2</translation></message>
    <message><source>Ukop</source><translation>In a cut</translation></message>
    <message><source>Sirina</source><translation>Width</translation></message>
    <message><source>Sirina Levo</source><translation>Width, left</translation></message>
    <message><source>Sirina Desno</source><translation>Width, right</translation></message>
    <message><source>Globina</source><translation>Depth</translation></message>
    <message><source>Globina Jarka</source><translation>Ditch depth</translation></message>
    <message><source>Globina Drenaze</source><translation>Drain depth</translation></message>
    <message><source>Bankine</source><translation>Shoulders</translation></message>
    <message><source>Tip Locilnega Pasu</source><translation>Kind of median</translation></message>
    <message><source>Naklon</source><translation>Fall</translation></message>
    <message><source>Visina</source><translation>Depth</translation></message>
    <message><source>Visina Nad Cestiscem</source><translation>Height above the road</translation></message>
    <message><source>Sirina Posevnine</source><translation>Chamfer width</translation></message>
    <message><source>Debelina asfalta centralnega pasu</source><translation>Asphalt thickness</translation></message>
    <message><source>Naklon Brezine</source><translation>Side slope</translation></message>
    <message><source>Naklon Brezine Drenaze</source><translation>Drain trench slope</translation></message>
    <message><source>Fi</source><translation>Diameter</translation></message>
    <message><source>Fi Drenaze</source><translation>Drain diameter</translation></message>
    <message><source>Risi Drenazo</source><translation>Draw the drain</translation></message>
    <message><source>Risi drenazo</source><translation>Draw the drain</translation></message>
    <message><source>Odaljen. Drenaze</source><translation>Drain distance</translation></message>
    <message><source>Odaljen. Od Asfalta</source><translation>Distance from the asphalt</translation></message>
    <message><source>Visina Drenaze</source><translation>Drain depth</translation></message>
    <message><source>Naklon Tampona</source><translation>Base course fall</translation></message>
    <message><source>Sledi Naklonu Tampona</source><translation>Follows the base course</translation></message>
    <message><source>Naklon Tampona Vmes</source><translation>Upper base course fall</translation></message>
    <message><source>Sledi Naklonu Tampona Vmes</source><translation>Follows the upper base course</translation></message>
    <message><source>Sirina Dna</source><translation>Bottom width</translation></message>
    <message><source>Zakljucna Kocka - sirina</source><translation>Edging width</translation></message>
    <message><source>Zakljucna Kocka - visina</source><translation>Edging depth</translation></message>
    <message><source>Naklon Vkopa</source><translation>Cut slope</translation></message>
    <message><source>Naklon Nasipa</source><translation>Fill slope</translation></message>
    <message><source>Min. Kot</source><translation>Min. fall</translation></message>
    <message><source>Dolzina</source><translation>Length</translation></message>
    <message><source>Visina Brega</source><translation>Bank height</translation></message>
    <message><source>Polozaj Loma Tampona</source><translation>Base course break at</translation></message>
    <message><source>Lom Tampona Odaljenost</source><translation>Distance of that break</translation></message>
    <message><source>Naklon Nasipa Tampona</source><translation>Base course side slope</translation></message>
    <message><source>Lomi brezine ukop</source><translation>Breaks of the cut slope</translation></message>
    <message><source>Lomi brezine nasip</source><translation>Breaks of the fill slope</translation></message>
    <message><source>Sirina Koridorja</source><translation>Corridor width</translation></message>
    <message><source>Tirnica-Prag</source><translation>Rail and sleeper</translation></message>
    <message><source>Zavarovanje Grede</source><translation>Ballast depth under the sleeper</translation></message>
    <message><source>Naklon Grede</source><translation>Ballast slope</translation></message>
    <message><source>Sirina Grede</source><translation>Ballast width</translation></message>
    <message><source>Sirina Planuma Levo</source><translation>Formation width, left</translation></message>
    <message><source>Sirina Planuma Desno</source><translation>Formation width, right</translation></message>
    <message><source>Naklon Planuma</source><translation>Formation fall</translation></message>
    <message><source>Planum Sledi Nadvisanje</source><translation>Formation follows the cant</translation></message>
    <message><source>Lom Planuma</source><translation>Formation break</translation></message>
    <message><source>Mejno Nadvisanje</source><translation>Cant limit</translation></message>
    <message><source>Razsiritev Bankine</source><translation>Shoulder widening</translation></message>
    <!-- Values of constants -->
    <message><source>Da</source><translation>Yes</translation></message>
    <message><source>Ne</source><translation>No</translation></message>
    <message><source>Samo bankina</source><translation>Shoulder only</translation></message>
    <message><source>Koritnica + Robnik</source><translation>Gutter and kerb</translation></message>
    <message><source>Rob Asfalta</source><translation>Asphalt edge</translation></message>
    <message><source>Os</source><translation>Axis</translation></message>
    <message><source>UIC60 - Bet</source><translation>UIC60 - concrete</translation></message>
    <message><source>UIC60 - Bet.</source><translation>UIC60 - concrete</translation></message>
    <message><source>UIC60 - Les</source><translation>UIC60 - timber</translation></message>
    <message><source>S49 - Bet</source><translation>S49 - concrete</translation></message>
    <message><source>S49 - Bet.</source><translation>S49 - concrete</translation></message>
    <message><source>S49 - Les</source><translation>S49 - timber</translation></message>
    <!-- Quantities -->
    <message><source>AUTO_KOLICINA_Humus</source><translation>Stripped topsoil</translation></message>
    <message><source>Nasip</source><translation>Fill</translation></message>
    <message><source>Vkop</source><translation>Cut</translation></message>
    <message><source>Tampon1</source><translation>Base course 1</translation></message>
    <message><source>Tampon2</source><translation>Base course 2</translation></message>
    <message><source>Temeljna tla</source><translation>Ground under the fill</translation></message>
    <message><source>Brezine levo</source><translation>Slopes left</translation></message>
    <message><source>Brezine desno</source><translation>Slopes right</translation></message>
    <message><source>Rocni izkop levo</source><translation>Ditch excavation left</translation></message>
    <message><source>Rocni izkop desno</source><translation>Ditch excavation right</translation></message>
    <message><source>Humuziranje_levo</source><translation>Topsoiling left</translation></message>
    <message><source>Humuziranje_desno</source><translation>Topsoiling right</translation></message>
    <message><source>Humuziranje_vkop_levo</source><translation>Topsoiling of cut left</translation></message>
    <message><source>Humuziranje_vkop_desno</source><translation>Topsoiling of cut right</translation></message>
    <message><source>Tampon_plocnika_levo</source><translation>Sidewalk base left</translation></message>
    <message><source>Tampon_plocnika_desno</source><translation>Sidewalk base right</translation></message>
    <message><source>Izkop_za_drenazo_levo</source><translation>Drain excavation left</translation></message>
    <message><source>Izkop_za_drenazo_desno</source><translation>Drain excavation right</translation></message>
    <!-- Lines of a cross section -->
    <message><source>Zemin</source><translation>Ground</translation></message>
    <message><source>ZEMIN</source><translation>Ground surface</translation></message>
    <message><source>HUMUS</source><translation>Stripped ground</translation></message>
    <message><source>OS1</source><translation>Axis point</translation></message>
    <message><source>OS_TIRA</source><translation>Track point</translation></message>
    <message><source>OSXLINE1</source><translation>Axis</translation></message>
    <message><source>NIVXLINE1</source><translation>Grade line</translation></message>
    <message><source>OS_PLANUM</source><translation>Formation at the axis</translation></message>
    <message><source>OS_PLANUM_AC_LEVO</source><translation>Left carriageway: formation at the axis</translation></message>
    <message><source>OS_PLANUM_AC_DESNO</source><translation>Right carriageway: formation at the axis</translation></message>
    <message><source>ASFALT</source><translation>Asphalt surface</translation></message>
    <message><source>ASFALTD1</source><translation>Asphalt underside 1</translation></message>
    <message><source>ASFALTD2</source><translation>Asphalt underside 2</translation></message>
    <message><source>ASFALTD3</source><translation>Asphalt underside 3</translation></message>
    <message><source>TAMPON_VMES</source><translation>Upper base course underside</translation></message>
    <message><source>TAMPON</source><translation>Base course underside</translation></message>
    <message><source>AC_LEVO_ASFALT</source><translation>Left carriageway: asphalt surface</translation></message>
    <message><source>AC_LEVO_ASFALTD1</source><translation>Left carriageway: asphalt underside 1</translation></message>
    <message><source>AC_LEVO_ASFALTD2</source><translation>Left carriageway: asphalt underside 2</translation></message>
    <message><source>AC_LEVO_ASFALTD3</source><translation>Left carriageway: asphalt underside 3</translation></message>
    <message><source>ACLEVO_TAMPON_VMES</source><translation>Left carriageway: upper base course underside</translation></message>
    <message><source>ACLEVO_TAMPON</source><translation>Left carriageway: base course underside</translation></message>
    <message><source>AC_DESNO_ASFALT</source><translation>Right carriageway: asphalt surface</translation></message>
    <message><source>AC_DESNO_ASFALTD1</source><translation>Right carriageway: asphalt underside 1</translation></message>
    <message><source>AC_DESNO_ASFALTD2</source><translation>Right carriageway: asphalt underside 2</translation></message>
    <message><source>AC_DESNO_ASFALTD3</source><translation>Right carriageway: asphalt underside 3</translation></message>
    <message><source>ACDESNO_TAMPON_VMES</source><translation>Right carriageway: upper base course underside</translation></message>
    <message><source>ACDESNO_TAMPON</source><translation>Right carriageway: base course underside</translation></message>
    <message><source>LOCILNI_ZATRAVITEV</source><translation>Median grass</translation></message>
    <message><source>LOCILNI_PLOCNIK</source><translation>Median paving</translation></message>
    <message><source>LOCILNI_PLOCNIK_DEB</source><translation>Median paving underside</translation></message>
    <message><source>LOCILNI_DRENAZA</source><translation>Median drain trench</translation></message>
    <message><source>LOCILNI_DRENAZA_CEV</source><translation>Median drain pipe</translation></message>
    <message><source>PLANUM</source><translation>Formation</translation></message>
    <message><source>PLANUMD1</source><translation>Formation layer 1</translation></message>
    <message><source>PLANUMD2</source><translation>Formation layer 2</translation></message>
    <message><source>PLANUMD3</source><translation>Formation layer 3</translation></message>
    <message><source>GREDA</source><translation>Ballast</translation></message>
    <message><source>RUVI_GRT</source><translation>Top of rail</translation></message>
    <message><source>RUVI_DROG</source><translation>Pole</translation></message>
    <message><source>RUVI_KAVELJ</source><translation>Hook</translation></message>
    <message><source>SOSEDNJI_TIR</source><translation>Neighbouring track</translation></message>
    <message><source>PROBJEKTI</source><translation>Other object</translation></message>
    <message><source>DNO_REGULACIJE</source><translation>River bed</translation></message>
    <message><source>RUVI_WATER_ELEVATION</source><translation>Water level</translation></message>
    <message><source>RUVI_TR_WATER_ELEVATION</source><translation>Water surface</translation></message>
    <message><source>AsfaltD1</source><translation>Asphalt layer 1</translation></message>
    <message><source>AsfaltD2</source><translation>Asphalt layer 2</translation></message>
    <message><source>TamponVmes</source><translation>Upper base course</translation></message>
    <message><source>RobnikBeton</source><translation>Kerb bed</translation></message>
    <message><source>PlocnikKocka</source><translation>Edging</translation></message>
    <message><source>DebPlocnik</source><translation>Sidewalk layer</translation></message>
    <message><source>PlocnikTampon</source><translation>Sidewalk base</translation></message>
    <message><source>MuldaDno</source><translation>Dished gutter underside</translation></message>
    <message><source>BrezinaNasip</source><translation>Fill slope</translation></message>
    <message><source>NasipPosteljica</source><translation>Capping layer slope</translation></message>
    <message><source>BrezinaVkop</source><translation>Cut slope</translation></message>
    <message><source>BREZINA_LEVO</source><translation>Bank left</translation></message>
    <message><source>BREZINA_DESNO</source><translation>Bank right</translation></message>
    <message><source>BANKINA_LEVO</source><translation>Shoulder left</translation></message>
    <message><source>BANKINA_DESNO</source><translation>Shoulder right</translation></message>
    <message><source>BANKINA_HUMUS_LEVO</source><translation>Shoulder topsoil left</translation></message>
    <message><source>BANKINA_HUMUS_DESNO</source><translation>Shoulder topsoil right</translation></message>
    <message><source>BERMA_LEVO</source><translation>Berm left</translation></message>
    <message><source>BERMA_DESNO</source><translation>Berm right</translation></message>
    <message><source>BERMA_HUMUS_LEVO</source><translation>Berm topsoil left</translation></message>
    <message><source>BERMA_HUMUS_DESNO</source><translation>Berm topsoil right</translation></message>
    <message><source>BREZINA_VKOP_LEVO</source><translation>Cut slope left</translation></message>
    <message><source>BREZINA_VKOP_DESNO</source><translation>Cut slope right</translation></message>
    <message><source>BREZINA_VKOP_HUMUS_LEVO</source><translation>Cut slope topsoil left</translation></message>
    <message><source>BREZINA_VKOP_HUMUS_DESNO</source><translation>Cut slope topsoil right</translation></message>
    <message><source>BREZINA_NASIP_LEVO</source><translation>Fill slope left</translation></message>
    <message><source>BREZINA_NASIP_DESNO</source><translation>Fill slope right</translation></message>
    <message><source>BREZINA_NASIP_HUMUS_LEVO</source><translation>Fill slope topsoil left</translation></message>
    <message><source>BREZINA_NASIP_HUMUS_DESNO</source><translation>Fill slope topsoil right</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_LEVO</source><translation>Capping layer slope left</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_DESNO</source><translation>Capping layer slope right</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_HUMUS_LEVO</source><translation>Capping layer slope topsoil left</translation></message>
    <message><source>BREZINA_NASIP_POSTELJICA_HUMUS_DESNO</source><translation>Capping layer slope topsoil right</translation></message>
    <message><source>JAREK_LEVO</source><translation>Ditch left</translation></message>
    <message><source>JAREK_DESNO</source><translation>Ditch right</translation></message>
    <message><source>MULDA_LEVO</source><translation>Dished gutter left</translation></message>
    <message><source>MULDA_DESNO</source><translation>Dished gutter right</translation></message>
    <message><source>MULDA_DNO_LEVO</source><translation>Dished gutter underside left</translation></message>
    <message><source>MULDA_DNO_DESNO</source><translation>Dished gutter underside right</translation></message>
    <message><source>MULDA_LEVIROB_LEVO</source><translation>Dished gutter, left edge, left</translation></message>
    <message><source>MULDA_LEVIROB_DESNO</source><translation>Dished gutter, left edge, right</translation></message>
    <message><source>MULDA_DESNIROB_LEVO</source><translation>Dished gutter, right edge, left</translation></message>
    <message><source>MULDA_DESNIROB_DESNO</source><translation>Dished gutter, right edge, right</translation></message>
    <message><source>DRENAZA_LEVO</source><translation>Drain trench left</translation></message>
    <message><source>DRENAZA_DESNO</source><translation>Drain trench right</translation></message>
    <message><source>DRENAZA_CEV_LEVO</source><translation>Drain pipe left</translation></message>
    <message><source>DRENAZA_CEV_DESNO</source><translation>Drain pipe right</translation></message>
    <message><source>ZASIP_DESNE_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Backfill right of the drain, left</translation></message>
    <message><source>ZASIP_DESNE_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Backfill right of the drain, right</translation></message>
    <message><source>ZASIP_LEVE_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Backfill left of the drain, left</translation></message>
    <message><source>ZASIP_LEVE_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Backfill left of the drain, right</translation></message>
    <message><source>KORITNICA_LEVO</source><translation>Gutter left</translation></message>
    <message><source>KORITNICA_DESNO</source><translation>Gutter right</translation></message>
    <message><source>ROBNIK_LEVO</source><translation>Kerb left</translation></message>
    <message><source>ROBNIK_DESNO</source><translation>Kerb right</translation></message>
    <message><source>ROBNIK_BETON_LEVO</source><translation>Kerb bed left</translation></message>
    <message><source>ROBNIK_BETON_DESNO</source><translation>Kerb bed right</translation></message>
    <message><source>PLOCNIK_LEVO</source><translation>Sidewalk left</translation></message>
    <message><source>PLOCNIK_DESNO</source><translation>Sidewalk right</translation></message>
    <message><source>PLOCNIK_DEB_LEVO</source><translation>Sidewalk underside left</translation></message>
    <message><source>PLOCNIK_DEB_DESNO</source><translation>Sidewalk underside right</translation></message>
    <message><source>PLOCNIK_DEB2_LEVO</source><translation>Sidewalk underside 2 left</translation></message>
    <message><source>PLOCNIK_DEB2_DESNO</source><translation>Sidewalk underside 2 right</translation></message>
    <message><source>PLOCNIK_TAMPON_LEVO</source><translation>Sidewalk base underside left</translation></message>
    <message><source>PLOCNIK_TAMPON_DESNO</source><translation>Sidewalk base underside right</translation></message>
    <message><source>PLOCNIK_KOCKA_LEVO</source><translation>Edging left</translation></message>
    <message><source>PLOCNIK_KOCKA_DESNO</source><translation>Edging right</translation></message>
    <message><source>PLOCNIK_KOCKA_BETON_LEVO</source><translation>Edging bed left</translation></message>
    <message><source>PLOCNIK_KOCKA_BETON_DESNO</source><translation>Edging bed right</translation></message>
    <message><source>LOCILNI_BANKINA_LEVO</source><translation>Median shoulder left</translation></message>
    <message><source>LOCILNI_BANKINA_DESNO</source><translation>Median shoulder right</translation></message>
    <message><source>LOCILNI_KORITNICA_LEVO</source><translation>Median gutter left</translation></message>
    <message><source>LOCILNI_KORITNICA_DESNO</source><translation>Median gutter right</translation></message>
    <message><source>LOCILNI_ROBNIK_LEVO</source><translation>Median kerb left</translation></message>
    <message><source>LOCILNI_ROBNIK_DESNO</source><translation>Median kerb right</translation></message>
    <message><source>LOCILNI_ROBNIK_BETON_LEVO</source><translation>Median kerb bed left</translation></message>
    <message><source>LOCILNI_ROBNIK_BETON_DESNO</source><translation>Median kerb bed right</translation></message>
    <message><source>LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_LEVO</source><translation>Median drain backfill left</translation></message>
    <message><source>LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_DESNO</source><translation>Median drain backfill right</translation></message>
    <message><source>GREDA_BREG_LEVO</source><translation>Ballast slope left</translation></message>
    <message><source>GREDA_BREG_DESNO</source><translation>Ballast slope right</translation></message>
    <message><source>PLOCNIK_TAMPON2_VMES_LEVO</source><translation>Sidewalk upper base underside left</translation></message>
    <message><source>PLOCNIK_TAMPON_VMES_DESNO</source><translation>Sidewalk upper base underside right</translation></message>
    <!-- Labels and dimensions of a cross section -->
    <message><source>__USER_OPIS</source><translation>Own label</translation></message>
    <message><source>__Opis_BlockOpis</source><translation>Label: section</translation></message>
    <message><source>__Opis_BlockKolicine</source><translation>Label: quantities</translation></message>
    <message><source>__Opis_KotaTamponNaklon</source><translation>Label: base course fall</translation></message>
    <message><source>__Opis_GRT</source><translation>Label: top of rail</translation></message>
    <message><source>__Opis_Tirnica</source><translation>Rails and sleeper</translation></message>
    <message><source>__Opis_KotaPlanumNaklon</source><translation>Label: formation fall</translation></message>
    <message><source>__Opis_PlanumVOsi</source><translation>Label: formation at the axis</translation></message>
    <message><source>__Opis_TamponVOsi</source><translation>Label: base course at the axis</translation></message>
    <message><source>__Opis_Tirnica_ObstTir</source><translation>Existing track: rails and sleeper</translation></message>
    <message><source>__Opis_GRT_ObstTir_Levo</source><translation>Existing track: top of left rail</translation></message>
    <message><source>__Opis_GRT_ObstTir_Desno</source><translation>Existing track: top of right rail</translation></message>
    <message><source>__Opis_ObstTir_Zamik</source><translation>Existing track: shift</translation></message>
    <message><source>__Opis_ObstTir_Visinska_Razlika</source><translation>Existing track: lift</translation></message>
    <message><source>__Opis_DrogOddaljenost</source><translation>Dimension: pole</translation></message>
    <message><source>__Opis_KotaKavelj</source><translation>Label: hook</translation></message>
    <message><source>__Opis_DimenzijaZunanjiTrup</source><translation>Dimension: body</translation></message>
    <message><source>__Opis_DimenzijaHodniki</source><translation>Dimension: sidewalks</translation></message>
    <message><source>__Opis_DimenzijaVozisce</source><translation>Dimension: carriageway</translation></message>
    <message><source>__Opis_DimenzijaLeviPas</source><translation>Dimension: lane left</translation></message>
    <message><source>__Opis_DimenzijaDesniPas</source><translation>Dimension: lane right</translation></message>
    <message><source>__Opis_DimenzijaLeviPasRaz1</source><translation>Dimension: widening 1 left</translation></message>
    <message><source>__Opis_DimenzijaDesniPasRaz1</source><translation>Dimension: widening 1 right</translation></message>
    <message><source>__Opis_DimenzijaLeviPasRaz2</source><translation>Dimension: widening 2 left</translation></message>
    <message><source>__Opis_DimenzijaDesniPasRaz2</source><translation>Dimension: widening 2 right</translation></message>
    <message><source>__Opis_KotaPlanumLevo</source><translation>Label: formation edge left</translation></message>
    <message><source>__Opis_KotaPlanumDesno</source><translation>Label: formation edge right</translation></message>
    <message><source>__Opis_KotaDnoJarkaLevo</source><translation>Label: ditch bottom left</translation></message>
    <message><source>__Opis_KotaDnoJarkaDesno</source><translation>Label: ditch bottom right</translation></message>
    <message><source>__Opis_DimenzijaPlanumLevo</source><translation>Dimension: formation left</translation></message>
    <message><source>__Opis_DimenzijaPlanumDesno</source><translation>Dimension: formation right</translation></message>
    <message><source>__Opis_DimenzijaJarekLevo</source><translation>Dimension: ditch left</translation></message>
    <message><source>__Opis_DimenzijaJarekDesno</source><translation>Dimension: ditch right</translation></message>
    <message><source>__Opis_DimenzijaBrezinaLevo</source><translation>Dimension: slope left</translation></message>
    <message><source>__Opis_DimenzijaBrezinaDesno</source><translation>Dimension: slope right</translation></message>
    <message><source>__Opis_DimenzijaPlocnikAliMuldaLevo</source><translation>Dimension: sidewalk or dished gutter left</translation></message>
    <message><source>__Opis_DimenzijaPlocnikAliMuldaDesno</source><translation>Dimension: sidewalk or dished gutter right</translation></message>
    <message><source>__Opis_DimenzijaPlocnikKockaLevo</source><translation>Dimension: edging left</translation></message>
    <message><source>__Opis_DimenzijaPlocnikKockaDesno</source><translation>Dimension: edging right</translation></message>
    <message><source>__Opis_DimenzijaRigolLevo</source><translation>Dimension: gutter left</translation></message>
    <message><source>__Opis_DimenzijaRigolDesno</source><translation>Dimension: gutter right</translation></message>
    <message><source>__Opis_DimenzijaBermaLevo</source><translation>Dimension: berm left</translation></message>
    <message><source>__Opis_DimenzijaBermaDesno</source><translation>Dimension: berm right</translation></message>
    <message><source>__Opis_DimenzijaBankinaLevo</source><translation>Dimension: shoulder left</translation></message>
    <message><source>__Opis_DimenzijaBankinaDesno</source><translation>Dimension: shoulder right</translation></message>
    <message><source>__Opis_KotaVkopLevoNaklon</source><translation>Label: cut slope left</translation></message>
    <message><source>__Opis_KotaVkopDesnoNaklon</source><translation>Label: cut slope right</translation></message>
    <message><source>__Opis_KotaNasipLevoNaklon</source><translation>Label: fill slope left</translation></message>
    <message><source>__Opis_KotaNasipDesnoNaklon</source><translation>Label: fill slope right</translation></message>
    <!-- Main points of a curve -->
    <message><source>KP-ZPL</source><translation>TS</translation></message>
    <message><source>KPL-ZL</source><translation>SC</translation></message>
    <message><source>KL-KPL</source><translation>CS</translation></message>
    <message><source>ZPL-ZP</source><translation>ST</translation></message>
    <message><source>KP-ZL</source><translation>TC</translation></message>
    <message><source>KL-ZP</source><translation>CT</translation></message>
    <message><source>alfa</source><translation>alpha</translation></message>
    <message><source>alfa =</source><translation>alpha =</translation></message>
    <!-- Rows of the tables under the profile and the cross sections -->
    <message><source>Kota nivelete</source><translation>Design level</translation></message>
    <message><source>Niveleta odmik od osi</source><translation>Design offset</translation></message>
    <message><source>Kota zemina</source><translation>Ground level</translation></message>
    <message><source>Zemin odmik od osi</source><translation>Ground offset</translation></message>
    <message><source>Ime profila</source><translation>Section</translation></message>
    <message><source>Stacionaža</source><translation>Station</translation></message>
    <message><source>Kote terena</source><translation>Ground level</translation></message>
    <message><source>Kote nivelete</source><translation>Design level</translation></message>
    <message><source>Kota dna</source><translation>Bed level</translation></message>
    <message><source>Kota gladine</source><translation>Water level</translation></message>
    <message><source>Preme in krivine</source><translation>Horizontal geometry</translation></message>
    <message><source>Vzdolžni nakloni</source><translation>Grades</translation></message>
    <message><source>Vijačenje</source><translation>Superelevation</translation></message>
    <message><source>Prečni nagibi</source><translation>Cross-falls</translation></message>
    <message><source>Levi rob vozišča</source><translation>Left asphalt edge</translation></message>
    <message><source>Desni rob vozišča</source><translation>Right asphalt edge</translation></message>
    <message><source>Left pavement edge</source><translation>Left asphalt edge</translation></message>
    <message><source>Right pavement edge</source><translation>Right asphalt edge</translation></message>
    <!-- Signs and road marks -->
    <message><source>Nevarnost</source><translation>Danger</translation></message>
    <message><source>Odvzem_prednosti</source><translation>Give way</translation></message>
    <message><source>Omejitev_30</source><translation>Speed limit 30</translation></message>
    <message><source>Omejitev_50</source><translation>Speed limit 50</translation></message>
    <message><source>Omejitev_70</source><translation>Speed limit 70</translation></message>
    <message><source>Prednostna_cesta</source><translation>Priority road</translation></message>
    <message><source>Prehod_za_pesce</source><translation>Pedestrian crossing</translation></message>
    <message><source>Puscica_desno</source><translation>Arrow right</translation></message>
    <message><source>Puscica_levo</source><translation>Arrow left</translation></message>
    <message><source>Puscica_naravnost</source><translation>Arrow ahead</translation></message>
    <message><source>Puscica_naravnost_desno</source><translation>Arrow ahead and right</translation></message>
    <message><source>Puscica_naravnost_levo</source><translation>Arrow ahead and left</translation></message>
    <message><source>Trikotnik</source><translation>Give-way triangle</translation></message>
    <message><source>Talne</source><translation>Road marks</translation></message>
    <!-- New projects and folders -->
    <message><source>Nov projekt</source><translation>New project</translation></message>
    <message><source>Nova mapa</source><translation>New folder</translation></message>
</context>
</TS>
