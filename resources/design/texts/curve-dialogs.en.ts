<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>105</source><translation>The terrain line still has points from the surface. To be rid of them, switch both sources off and press Apply.</translation></message>
    <message><source>3991</source><translation>The station is outside the axis or not allowed.</translation></message>
    <message><source>51220</source><translation>The apex must stay between its neighbours.</translation></message>
    <message><source>51221</source><translation>Superelevation run before the curve</translation></message>
    <message><source>51222</source><translation>Superelevation run after the curve</translation></message>
    <message><source>51223</source><translation>Apex %d</translation></message>
    <message><source>51224</source><translation>Grade before</translation></message>
    <message><source>51225</source><translation>Grade after</translation></message>
    <message><source>51226</source><translation>Station</translation></message>
    <message><source>51227</source><translation>Height</translation></message>
    <message><source>51230</source><translation>The grade line begins here at Height 2. Height 1 counts once an apex stands before it.</translation></message>
    <message><source>51231</source><translation>The grade line ends here at Height 1. Height 2 counts once an apex stands behind it.</translation></message>
    <message><source>51232</source><translation>The axis begins in another direction now, turned by %.2lf degrees. Check it if it leads on from an existing one.</translation></message>
    <message><source>51233</source><translation>The axis ends in another direction now, turned by %.2lf degrees. Check it if an existing one leads on from there.</translation></message>
</context>
</TS>
