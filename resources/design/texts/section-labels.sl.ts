<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>155</source><translation>Brisi _ Brisi</translation></message>
    <message><source>160</source><translation>
Položaj kotirne črte: </translation></message>
    <message><source>161</source><translation>Horizontalno Vertikalno Posevno _ Horizontalno Vertikalno Posevno</translation></message>
    <message><source>162</source><translation>
Vrsta dimenzije [Horizontalno/Vertikalno/Posevno]: </translation></message>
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
 Faktor merila bloka: </translation></message>
    <message><source>50301</source><translation>Dodajanje bloka povrsine. Izberi ukaz [Dodajanje/Brisanje/Izhod]:</translation></message>
    <message><source>50310</source><translation>
Srafure: Izberi ukaz [Nova/Brisi]:</translation></message>
    <message><source>50311</source><translation>Nova Brisi _ Nova Brisi</translation></message>
    <message><source>50312</source><translation>Na elementih profila izberi 2 tocki Srafure</translation></message>
    <message><source>50313</source><translation>Izberi prvo tocko</translation></message>
    <message><source>50314</source><translation>Izberi drugo tocko</translation></message>
    <message><source>50315</source><translation>Srafura dodana!</translation></message>
    <message><source>50316</source><translation>Izberi srafuro</translation></message>
    <message><source>50317</source><translation>Srafura izbrisana!</translation></message>
    <message><source>50318</source><translation>Prečni profil pripada drugemu objektu.</translation></message>
    <message><source>50319</source><translation>Tam ni šrafure.</translation></message>
    <message><source>50320</source><translation>Brisanje profila. Izberi precni profil z izbiro profila na osi ali elementa profila:</translation></message>
    <message><source>50321</source><translation>Izberi profil ali element profila!</translation></message>
    <message><source>50322</source><translation> ali [Brisi]: </translation></message>
    <message><source>50323</source><translation>Šrafure se ne rišejo. Vklopi jih v nastavitvah objekta: stran "Trup", "Črte in šrafure brežin in jarkov".</translation></message>
    <message><source>50330</source><translation>(samodejni izračun)</translation></message>
</context>
</TS>
