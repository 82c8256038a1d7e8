<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>105</source><translation>Linija terena ima še točke s površine. Da jih odstranite, izklopite oba vira in pritisnite Uporabi.</translation></message>
    <message><source>3991</source><translation>Stacionaža leži zunaj osi ali ni dopustna.</translation></message>
    <message><source>51220</source><translation>Teme mora ostati med sosednjima temenoma.</translation></message>
    <message><source>51221</source><translation>Vijačenje pred krivino</translation></message>
    <message><source>51222</source><translation>Vijačenje za krivino</translation></message>
    <message><source>51223</source><translation>Teme %d</translation></message>
    <message><source>51224</source><translation>Naklon pred temenom</translation></message>
    <message><source>51225</source><translation>Naklon za temenom</translation></message>
    <message><source>51226</source><translation>Stacionaža</translation></message>
    <message><source>51227</source><translation>Višina</translation></message>
    <message><source>51230</source><translation>Niveleta se tu začne na višini 2. Višina 1 velja, ko je pred njo še kakšno teme.</translation></message>
    <message><source>51231</source><translation>Niveleta se tu konča na višini 1. Višina 2 velja, ko je za njo še kakšno teme.</translation></message>
    <message><source>51232</source><translation>Os se zdaj začne v drugi smeri, zasukana za %.2lf stopinj. Preverite jo, če nadaljuje obstoječo.</translation></message>
    <message><source>51233</source><translation>Os se zdaj konča v drugi smeri, zasukana za %.2lf stopinj. Preverite jo, če se tam nadaljuje obstoječa.</translation></message>
</context>
</TS>
