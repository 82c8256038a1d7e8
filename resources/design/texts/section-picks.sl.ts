<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>128</source><translation>Izbranega objekta ni mogoče odpreti.</translation></message>
    <message><source>132</source><translation>Izbrani objekt ni element prečnega profila.</translation></message>
    <message><source>133</source><translation>Izberi prečni profil:</translation></message>
    <message><source>140</source><translation>Dolžina</translation></message>
    <message><source>141</source><translation>Odmik X</translation></message>
    <message><source>142</source><translation>Odmik Y</translation></message>
    <message><source>145</source><translation>Naklon dy:dx</translation></message>
    <message><source>149</source><translation>Izberi element [Seznam]:</translation></message>
    <message><source>150</source><translation>Seznam _ Seznam</translation></message>
    <message><source>151</source><translation>Izberi označeno točko elementa:</translation></message>
    <message><source>152</source><translation>Izbrani objekt ni točka elementa.</translation></message>
    <message><source>154</source><translation>Izbrana točka pripada drugemu prečnemu profilu.</translation></message>
    <message><source>196</source><translation>Seznam _ Seznam</translation></message>
    <message><source>197</source><translation>Izberi element in nato po želji njegovo točko [Seznam]:</translation></message>
    <message><source>213</source><translation>Dodan element %s.</translation></message>
    <message><source>234</source><translation>Izberi element z začetno točko [Seznam/Nova točka/Os]:</translation></message>
    <message><source>235</source><translation>Seznam Novatocka Os _ Seznam Novatocka Os</translation></message>
    <message><source>247</source><translation>Dodana površina %s.</translation></message>
    <message><source>248</source><translation>Dodan opis %s.</translation></message>
    <message><source>50000</source><translation>Najprej vnesi točko, iz katere gre naklon.</translation></message>
    <message><source>50001</source><translation>Te točke v tem profilu ni mogoče izračunati.</translation></message>
</context>
</TS>
