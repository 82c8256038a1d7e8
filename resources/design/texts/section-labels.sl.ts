<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>155</source><translation>Briši _ Brisi</translation></message>
    <message><source>160</source><translation>
Položaj kotirne črte: </translation></message>
    <message><source>161</source><translation>Horizontalno Vertikalno Poševno _ Horizontalno Vertikalno Posevno</translation></message>
    <message><source>162</source><translation>
Vrsta kote [Horizontalno/Vertikalno/Poševno]: </translation></message>
    <message><source>163</source><translation>Blok v prečnem profilu. Izberi ukaz [Dodajanje/Brisanje/Izhod]: </translation></message>
    <message><source>164</source><translation>Dodajanje Brisanje Izhod _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>169</source><translation>Kotiranje. Izberi ukaz [Dodajanje/Brisanje/Izhod]: </translation></message>
    <message><source>170</source><translation>Dodajanje Brisanje Izhod _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>190</source><translation>Ta vrsta objekta nima prečnih profilov.</translation></message>
    <message><source>200</source><translation>Izberi prečni profil na osi</translation></message>
    <message><source>215</source><translation>Element _ Element</translation></message>
    <message><source>216</source><translation>Izberi prečni profil za vse njegove točke ali [Element]: </translation></message>
    <message><source>232</source><translation>Oznaka naklona. Izberi ukaz [Dodajanje/Brisanje/Izhod]: </translation></message>
    <message><source>236</source><translation>Dodajanje Brisanje Izhod _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>237</source><translation>
Zapis naklona [Procent/Razmerje]: </translation></message>
    <message><source>238</source><translation>Procent Razmerje _ Procent Razmerje</translation></message>
    <message><source>244</source><translation>
Položaj kote [Levo zgoraj/levO spodaj/Desno zgoraj/deSno spodaj]: </translation></message>
    <message><source>245</source><translation>Levozgoraj levOspodaj Desnozgoraj deSnospodaj _ Levozgoraj levOspodaj Desnozgoraj deSnospodaj</translation></message>
    <message><source>50300</source><translation>
Faktor merila bloka &lt;0.5&gt;: </translation></message>
    <message><source>50301</source><translation>Seznam površin. Izberi ukaz [Dodajanje/Brisanje/Izhod]: </translation></message>
    <message><source>50310</source><translation>
Šrafure v situaciji [Nova/Briši]: </translation></message>
    <message><source>50311</source><translation>Nova Briši _ Nova Brisi</translation></message>
    <message><source>50312</source><translation>Na elementih profila izberi točki, med katerima leži šrafura.</translation></message>
    <message><source>50313</source><translation>Izberi prvo točko</translation></message>
    <message><source>50314</source><translation>Izberi drugo točko</translation></message>
    <message><source>50315</source><translation>Šrafura je dodana.</translation></message>
    <message><source>50316</source><translation>Izberi šrafuro</translation></message>
    <message><source>50317</source><translation>Šrafura je izbrisana.</translation></message>
    <message><source>50318</source><translation>Prečni profil pripada drugemu objektu.</translation></message>
    <message><source>50319</source><translation>Tam ni šrafure.</translation></message>
    <message><source>50320</source><translation>Izberi prečni profil, ki ga brišem, na osi ali z enim od njegovih elementov: </translation></message>
    <message><source>50321</source><translation>Izberi profil ali element profila.</translation></message>
    <message><source>50322</source><translation> ali [Briši]: </translation></message>
    <message><source>50323</source><translation>Šrafure se ne rišejo. Vklopi jih v nastavitvah objekta: stran "Trup", "Črte in šrafure brežin in jarkov".</translation></message>
    <message><source>50330</source><translation>(samodejni izračun)</translation></message>
    <message><source>50331</source><translation>Prečni profil ima vedno svoj samodejni izračun. Posamezne elemente odstrani iz njega ukaz RuViPrPrAddElem, Briši.</translation></message>
    <message><source>50332</source><translation>Karakteristični profil %s je že na seznamu, tak kot je v datoteki.</translation></message>
    <message><source>50333</source><translation>Drug karakteristični profil z imenom %s je že na seznamu in ostane. Tisti iz datoteke se na seznamu imenuje %s.</translation></message>
</context>
</TS>
