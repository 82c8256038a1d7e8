<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>129</source><translation>Element je narejen.</translation></message>
    <message><source>134</source><translation>
Ime vrste elementa: </translation></message>
    <message><source>136</source><translation>Tam ni prečnega profila. Izberi njegovo oznako v situaciji ali enega od njegovih elementov.</translation></message>
    <message><source>138</source><translation>
Plast elementa</translation></message>
    <message><source>143</source><translation>Koordinata X</translation></message>
    <message><source>144</source><translation>Koordinata Y</translation></message>
    <message><source>146</source><translation>Profil že ima element tega tipa.</translation></message>
    <message><source>153</source><translation>
Ciljni profil je isti kot izvorni.</translation></message>
    <message><source>171</source><translation>
Ime vrste površine: </translation></message>
    <message><source>172</source><translation>Vrsta s tem imenom že obstaja in bo uporabljena.</translation></message>
    <message><source>173</source><translation>
Plast površine</translation></message>
    <message><source>174</source><translation>Površina je narejena.</translation></message>
    <message><source>176</source><translation>
Element %s je izbrisan.</translation></message>
    <message><source>177</source><translation>
Element %s ni izbrisan.</translation></message>
    <message><source>199</source><translation>
Vrsta %s že obstaja. Jo uporabim? [Da/Ne]: </translation></message>
    <message><source>203</source><translation>
Izberi prečni profil ali vpiši njegovo ime ali stacionažo: </translation></message>
    <message><source>220</source><translation>Seznam _ Seznam</translation></message>
    <message><source>224</source><translation>Izberi površino [Seznam]: </translation></message>
    <message><source>51500</source><translation>
Ime profila: </translation></message>
    <message><source>51501</source><translation>
Profila %s ni.</translation></message>
    <message><source>51551</source><translation>
Ime %s ima več profilov: %d, prva dva v %s in %s. Izberite pravega v situaciji ali med narisanimi profili ali pa mu dajte drugo ime.</translation></message>
    <message><source>51502</source><translation>Izberi profile</translation></message>
    <message><source>51503</source><translation>Izberi profil na osi, ki jo izbiraš</translation></message>
    <message><source>51504</source><translation>
Izberi profil z enim od njegovih elementov [Od profila do profila/Različni profili/Vse profile osi]: </translation></message>
    <message><source>51505</source><translation>Oddo Različne Vse _ Oddo Razlicne Vse</translation></message>
    <message><source>51506</source><translation>
Od profila&gt; </translation></message>
    <message><source>51507</source><translation>
Do profila&gt; </translation></message>
    <message><source>51508</source><translation>Profili morajo ležati na isti osi.</translation></message>
    <message><source>51509</source><translation>
V teh profilih je imel drugo obliko in ima zdaj tako kot v tem: %s</translation></message>
    <message><source>51510</source><translation>
Spremeniti element v [tem in Drugih] &lt;tem profilu&gt;: </translation></message>
    <message><source>51511</source><translation>Drugih _ Drugih</translation></message>
    <message><source>51512</source><translation>Izbran ni noben profil: element je spremenjen samo v tem.</translation></message>
    <message><source>51513</source><translation>Element je popravljen.</translation></message>
    <message><source>51514</source><translation>
Površina %s se meri med črtami profila in nima svojih točk. Spremeni črte, ki jo omejujejo.</translation></message>
    <message><source>51515</source><translation>
Element %s sledi terenu ali osi in nima točk, ki bi jih bilo mogoče urejati.</translation></message>
    <message><source>51516</source><translation>
Element %s se ob vsakem izračunu znova položi pod asfalt. Spremeni ga s konstantami prečnih profilov.</translation></message>
    <message><source>51517</source><translation>
Elementa %s ni mogoče izračunati, zato ni narisan v: %s</translation></message>
    <message><source>51518</source><translation>
Profili brez tega elementa ostanejo, kot so: %d</translation></message>
    <message><source>51519</source><translation>Ta element izračun zgradi za vsak profil posebej, zato sprememba velja le v tem profilu.</translation></message>
    <message><source>51520</source><translation>
Elementi profila [Novi element/Popravi/Briši/briši v Različnih profilih/Vrni zbrisani element/Seznam elementov]: </translation></message>
    <message><source>51521</source><translation>Novi Popravi Briši Različnih Vrni Seznam _ Novi Popravi Brisi Razlicne Vrni Seznam</translation></message>
    <message><source>51522</source><translation>Da Ne _ Da Ne</translation></message>
    <message><source>51523</source><translation>Izberi začetno točko</translation></message>
    <message><source>51524</source><translation>Na njegovem mestu je spet element iz izračuna ali karakterističnega profila.</translation></message>
    <message><source>51525</source><translation>Plast ne more imeti takega imena.</translation></message>
    <message><source>51526</source><translation>Vrne ga ukaz RuViPrPrAddElem z izbiro Vrni.</translation></message>
    <message><source>51527</source><translation>Iz tega profila ni zbrisan noben element izračuna ali karakterističnega profila.</translation></message>
    <message><source>51528</source><translation>
Zbrisani so: %s. Ime elementa, ki naj se vrne &lt;vsi&gt;: </translation></message>
    <message><source>51529</source><translation>
Element %s je spet v profilu.</translation></message>
    <message><source>51530</source><translation>Popravljanje&gt; Izberi točko [Briši/Dodaj/Vrini/Seznam]: </translation></message>
    <message><source>51531</source><translation>Briši Dodaj Vrini Seznam _ Brisi Dodaj Vrini Seznam</translation></message>
    <message><source>51532</source><translation>Brisanje&gt; Izberi točko [Popravi/Dodaj/Vrini/Seznam]: </translation></message>
    <message><source>51533</source><translation>Popravi Dodaj Vrini Seznam _ Popravi Dodaj Vrini Seznam</translation></message>
    <message><source>51534</source><translation>Vrivanje&gt; Izberi točko, pred katero vrinem novo [Popravi/Dodaj/Briši]: </translation></message>
    <message><source>51535</source><translation>Popravi Dodaj Briši _ Popravi Dodaj Brisi</translation></message>
    <message><source>51536</source><translation>
Nova lega točke: </translation></message>
    <message><source>51537</source><translation>Točke te vrste ni mogoče popraviti. Zamenjaj jo s fiksno ali vektorsko točko.</translation></message>
    <message><source>51538</source><translation>To ime že ima površina ali dolžina. Elementu daj drugega.</translation></message>
    <message><source>51539</source><translation>
Element %s je iz izračuna ali karakterističnega profila. Iz tega profila ga vzame ukaz RuViPrPrAddElem z izbiro Briši.</translation></message>
    <message><source>51540</source><translation>
Element &gt; [Podaljšaj/Odreži/Briši/Seznam]: </translation></message>
    <message><source>51541</source><translation>Podaljšaj Odreži Briši Seznam Extend Trim _ Extend Trim Brisi Seznam</translation></message>
    <message><source>51542</source><translation>Izberi elemente, do katerih podaljšujem...</translation></message>
    <message><source>51543</source><translation>Izberi element blizu konca, ki ga podaljšujem...</translation></message>
    <message><source>51544</source><translation>Izberi elemente, na katerih režem...</translation></message>
    <message><source>51545</source><translation>Izberi element blizu konca, ki ga režem...</translation></message>
    <message><source>51546</source><translation>Izberi element </translation></message>
    <message><source>51547</source><translation>
%i. %s %s</translation></message>
    <message><source>51548</source><translation>
%i. %s %s</translation></message>
    <message><source>51549</source><translation>
Številka ukaza, ki ga brišem: </translation></message>
    <message><source>51550</source><translation>Element ni ne podaljšan ne odrezan.</translation></message>
    <message><source>51552</source><translation>%s iz profilov (%d)</translation></message>
    <message><source>51553</source><translation>%s in kar je zgrajeno na tem (%s)</translation></message>
    <message><source>51555</source><translation>Izbran ni noben objekt.</translation></message>
    <message><source>51556</source><translation>Objekt je kopiran.</translation></message>
    <message><source>51557</source><translation>
Element %s prihaja iz izračuna in se ne kopira.</translation></message>
    <message><source>51558</source><translation>
Element %s je del karakterističnega profila %s, ki se kopira v celoti.</translation></message>
    <message><source>51560</source><translation>
Površine profila [Nova površina/Popravi/Briši/Seznam površin]: </translation></message>
    <message><source>51561</source><translation>Nova Popravi Briši Seznam _ Nova Popravi Brisi Seznam</translation></message>
    <message><source>51562</source><translation>Brisanje&gt; Izberi točko [Dodaj/Vrini/Seznam]: </translation></message>
    <message><source>51563</source><translation>Dodaj Vrini Seznam _ Dodaj Vrini Seznam</translation></message>
    <message><source>51564</source><translation>Vrivanje&gt; Izberi točko, pred katero vrinem novo [Dodaj/Briši]: </translation></message>
    <message><source>51565</source><translation>Dodaj Briši _ Dodaj Brisi</translation></message>
    <message><source>51566</source><translation>Površina ni narejena: potrebuje vsaj dve točki.</translation></message>
    <message><source>51567</source><translation>Površina ima svoje točke.</translation></message>
    <message><source>51568</source><translation>
Zaprem površino po terenu [Da/Ne]: </translation></message>
    <message><source>51569</source><translation>Površine ni mogoče zapreti po terenu: njena prva in zadnja točka morata ležati na njem.</translation></message>
    <message><source>51570</source><translation>Ta točka ne pripada površini.</translation></message>
    <message><source>51571</source><translation>
Površina %s je izbrisana.</translation></message>
    <message><source>51572</source><translation>Tam ni površine prečnega profila.</translation></message>
    <message><source>51573</source><translation>Površine se ne rišejo. Vklopi jih z "Riši površine": v nastavitvah objekta, stran "Prečni profili", pri progi pa v "Nastavitve prečnih profilov...".</translation></message>
    <message><source>51574</source><translation>To ime že ima črta. Površini daj drugega, da bo upoštevana v količinah.</translation></message>
    <message><source>51575</source><translation>
%s: površine s tem imenom (%d) se v tem profilu seštevajo.</translation></message>
    <message><source>51576</source><translation>Obris seka samega sebe, zato površina šteje premalo. Izbrišite jo in izberite točke po vrsti.</translation></message>
    <message><source>51577</source><translation>Površina ni narejena: če je ne zaključi teren, potrebuje vsaj tri točke.</translation></message>
    <message><source>51580</source><translation>
Izberi polilinijo za nov element</translation></message>
    <message><source>51581</source><translation>
Izberi obstoječi element: </translation></message>
    <message><source>51582</source><translation>Tam ni polilinije.</translation></message>
    <message><source>51583</source><translation>Polilinija ima manj temen, kot ima element točk. Najprej izbriši odvečne točke elementa.</translation></message>
    <message><source>51584</source><translation>Polilinija se mora začeti ali končati v točki elementa.</translation></message>
    <message><source>51585</source><translation>
Spremeni točko v [Fiksna/Vektor]: </translation></message>
    <message><source>51586</source><translation>Fiksna Vektor _ Fiksna Vektor</translation></message>
    <message><source>51587</source><translation>Izberi točko, ki naj ji sledi.</translation></message>
    <message><source>51588</source><translation>Točka ne more slediti sama sebi ali točki, ki je odvisna od nje.</translation></message>
    <message><source>51589</source><translation>Te točke ni mogoče izračunati, zato nima položaja.</translation></message>
    <message><source>51590</source><translation>Točka ostane, kjer je: ležala bi onkraj nasprotnega konca črte ali prav na njem. Za premik stran od njega vnesi razdaljo brez minusa.</translation></message>
    <message><source>51591</source><translation>Prenese se samo ta sprememba, ne pa prejšnje. Za prenos celega elementa še enkrat vpiši eno od njegovih vrednosti in izberi druge profile.</translation></message>
    <message><source>51592</source><translation>
%s je imel drugo obliko in je zdaj tak kot kopija v: %s</translation></message>
    <message><source>51593</source><translation>
%s je bila površina zamenjanega in je ni več v: %s</translation></message>
    <message><source>51594</source><translation>
%s je bil narisan v teh profilih in tam ostane, kakršen je: %s</translation></message>
    <message><source>51595</source><translation>
%s je vezan na novi element in se je premaknil z njim v: %s</translation></message>
    <message><source>51596</source><translation>
%s je bila v teh profilih izbrisana in se s svojo črto ne vrne: %s</translation></message>
    <message><source>51597</source><translation>
%s se ne prenese zraven v te profile, ker je na njenem mestu druga površina: %s</translation></message>
    <message><source>51598</source><translation>
%s se ne prenese zraven v te profile, ker nimajo ene od njenih črt: %s</translation></message>
    <message><source>51599</source><translation>Točka ni fiksna: kar si deli več prečnih profilov, sledi niveleti. Fiksiraj jo v vsakem posebej.</translation></message>
    <message><source>51600</source><translation>
%s gre s terenom tudi tam, kjer ta pada: za vodoravno dno ga nariši tam.</translation></message>
    <message><source>51601</source><translation>
%s ni enako globok ali debel, kjer teren pada drugače, ker ohrani svojo obliko. Če naj bo, ga nariši tam, kjer teren pada, vzdolž terena.</translation></message>
    <message><source>51650</source><translation>Podaljšan do</translation></message>
    <message><source>51651</source><translation>Odrezan na</translation></message>
    <message><source>51652</source><translation>
%s ostane, kot je, dokler ne naleti na katerega od elementov, ki ste jih izbrali za to.</translation></message>
</context>
</TS>
