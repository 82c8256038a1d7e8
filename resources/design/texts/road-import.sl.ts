<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51400</source><translation>
Izpuščenih vrstic: %d, prva: »%s«. Števila morajo imeti decimalno piko (312.45), stolpce pa ločujejo presledki.</translation></message>
    <message><source>51401</source><translation>
Izpuščenih vrstic: %d, prva: »%s«. V njih ni tega, kar povedo stolpci.</translation></message>
    <message><source>51402</source><translation>
Izpuščenih profilov: %d, ker v njihovi glavi manjka vrednost. Prvi: »%s«.</translation></message>
    <message><source>51403</source><translation>
Izpuščenih profilov: %d, ker ni nobenega s tem imenom. Prvi: »%s«.</translation></message>
    <message><source>51404</source><translation>
Izpuščenih profilov: %d, ker ne ležijo na osi. Prvi: »%s«.</translation></message>
    <message><source>51405</source><translation>
Izpuščenih profilov: %d, ker ni mogoče prebrati števila, od katerega so odvisna druga. Prvi: »%s«.</translation></message>
    <message><source>51406</source><translation>
Izpuščenih profilov: %d, ker nimajo točk. Prvi: »%s«.</translation></message>
    <message><source>51407</source><translation>
Izpuščenih točk: %d, ker jim manjka vrednost. Prva je v profilu »%s«.</translation></message>
    <message><source>51408</source><translation>
Izpuščenih točk: %d, ker ne ležijo na osi. Prva: »%s«.</translation></message>
    <message><source>51409</source><translation>
Izpuščenih profilov: %d, ker na njihovi stacionaži že stoji drug profil. Prvi: »%s«.</translation></message>
    <message><source>51412</source><translation>
Preskočene vrstice: %d, ker stojijo pred prvo oznako, s katero se začne vsak profil. Prva: »%s«.</translation></message>
    <message><source>51413</source><translation>
Profilov, ki stojijo manj kot meter ob že prej posnetem: %d, prvi: »%s«. Ostanejo oboji. Če so isti, izbrišite nove, dajte prejšnjim ta imena in uvozite znova: tako dobijo nov teren in obdržijo, kar je na njih zgrajeno.</translation></message>
    <message><source>51416</source><translation>
Ročno vpisanih višin ali dodanih točk, ki ostanejo, čeprav ima ta posnetek druge: %d. Prva je v profilu »%s«.</translation></message>
    <message><source>51417</source><translation>
Ročno vpisanih višin pri točkah, ki jih v tem posnetku ni in so zato izgubljene: %d. Prva je bila v profilu »%s«.</translation></message>
    <message><source>51419</source><translation>
Izpuščenih vrstic: %d, ker je njihova višina 0, kakor zapišejo instrumenti, kjer ni izmerjena. Prva: »%s«.</translation></message>
    <message><source>51420</source><translation>
Profilov, katerih imena pomenijo v datoteki tudi druge, drugod vzdolž osi: %d, prvi: »%s«. Vsak ima svoje točke.</translation></message>
    <message><source>51421</source><translation>
Profilov s točkami, ki so vzdolž osi daleč narazen: %d, prvi: »%s«. Nekatere morda spadajo k drugemu profilu: preverite njihova imena.</translation></message>
    <message><source>51422</source><translation>
Točke, ki imajo kodo droga in stojijo več kot 2 m nad terenom ob sebi: %d. Prva je v profilu »%s«. Ne štejejo za teren. Rob zidu ali brežine potrebuje drugo kodo.</translation></message>
    <message><source>51423</source><translation>
Točke, ki štejejo za teren, čeprav morda stojijo na drogu ali tirnici: %d. Prva je v profilu »%s«. Če je tako, zapišite njihove kode z velikimi črkami in uvozite znova.</translation></message>
    <message><source>51424</source><translation>
Vrstic z dvema številoma za imenom: %d, prva: »%s«. Prvo število velja za stacionažo. Ime iz več besed mora biti v narekovajih.</translation></message>
    <message><source>51425</source><translation>
Profilov, ki so teren samo za ta objekt: %d. Objekt poteka po osi starejšega, za katerega model terena ostane, kakršen je bil, tudi med profili. Če se je spremenil teren sam, uvozite datoteko še tja: »%s«.</translation></message>
    <message><source>51426</source><translation>
Točke spremenijo model terena in s tem teren drugih objektov: %s</translation></message>
    <message><source>51427</source><translation>
Profilov, ki imajo višino v glavi, v vrsticah s točkami pa nobene na osi: %d, prvi: »%s«. Njihov teren te višine nima. Če je izmerjena na osi, uvozite znova in izberite »Dobi višino iz glave vsake skupine«.</translation></message>
    <message><source>51428</source><translation>
Izpuščenih profilov: %d, ker je vrstica pod njihovo oznako točka. Postavite tja njihovo glavo v svojo vrstico in uvozite znova. Prvi: »%s«.</translation></message>
    <message><source>51429</source><translation>
Profilov, ki so več kot 5 m nad dosedanjim terenom ali pod njim: %d, prvi: »%s«. Preverite višine v datoteki.</translation></message>
    <message><source>51430</source><translation>
Niveliranih profilov brez odčitka na osi: %d, prvi: »%s«. Vzdolžni profil od njih ne dobi višine, ker je tista v glavi višina reperja. Če je to višina terena na osi, dodajte tam točko z odčitkom iz glave in uvozite znova.</translation></message>
    <message><source>51431</source><translation>
Profilov z istimi imeni, ki so bili prej posneti na drugih stacionažah in tam ostanejo: %d, prvi: »%s«. Če je bila stacionaža napačna, jih izbrišite skupaj s terenom.</translation></message>
    <message><source>51432</source><translation>
Točk nekdanjih profilov, ki ostanejo v modelu terena: %d. Prinesla jih je tudi datoteka ali pa na njih še stojijo drugi. Če so njihove višine napačne, to datoteko uvozite znova.</translation></message>
    <message><source>51433</source><translation>
Profilov, pri katerih je glava morda njihova prva točka: %d, prvi: »%s«. Če so njihova imena in stacionaže napačni, jih izbrišite skupaj s terenom, postavite glavo v svojo vrstico pod oznako in uvozite znova.</translation></message>
    <message><source>51434</source><translation>
Profilov, ki so bili prej posneti dlje od osi: %d, prvi: »%s«. Tistih točk ni več. Če še veljajo, jih dodajte v datoteko in uvozite znova.</translation></message>
    <message><source>51435</source><translation>
Kopij tega objekta, katerih prečni profili imajo še teren prejšnjih posnetkov: %d, prva: »%s«. Če se je spremenil teren sam, uvozite datoteko še tja.</translation></message>
    <message><source>51436</source><translation>
Rednih profilov, ki so stali manj kot meter ob posnetem na prejšnjem terenu in so se mu umaknili: %d, prvi na %s.</translation></message>
    <message><source>51437</source><translation>
Prečni profili ob posnetih ali med njimi, ki obdržijo prejšnji teren, tudi pri količinah: %s. Posnemite tudi te ali pa jih izbrišite.</translation></message>
    <message><source>51410</source><translation>Prebranih profilov: %d</translation></message>
    <message><source>51411</source><translation>
Profilov, ki so bili že posneti in imajo nov položaj in nov teren: %d</translation></message>
    <message><source>51414</source><translation>
Profilov, ki jih ta seznam izpušča in obdržijo svoje drugačno nadvišanje ali odmik: %d, od »%s« do »%s«.</translation></message>
    <message><source>51418</source><translation>
Profili prejšnjega seznama z istimi imeni obdržijo svoje nadvišanje in odmik: od »%s« na %s do »%s« na %s. Če jih ta seznam nadomešča, jih izbrišite.</translation></message>
    <message><source>51415</source><translation>
Nadvišanje s seznama se razlikuje od nadvišanja krivin, ki ga kažeta situacija in vzdolžni profil, za do %.0lf mm. Vpišite ga tudi v liste krivin.</translation></message>
</context>
</TS>
