<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>155</source><translation>Erase _ Brisi</translation></message>
    <message><source>160</source><translation>
Place of the dimension line: </translation></message>
    <message><source>161</source><translation>Horizontal Vertical Aligned _ Horizontalno Vertikalno Posevno</translation></message>
    <message><source>162</source><translation>
Kind of dimension [Horizontal/Vertical/Aligned]: </translation></message>
    <message><source>163</source><translation>Block in the cross section [Add/Delete/eXit]: </translation></message>
    <message><source>164</source><translation>Add Delete eXit _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>169</source><translation>Dimensions and height marks [Add/Delete/eXit]: </translation></message>
    <message><source>170</source><translation>Add Delete eXit _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>190</source><translation>This kind of object has no cross sections.</translation></message>
    <message><source>200</source><translation>Pick a cross section on the axis</translation></message>
    <message><source>215</source><translation>Element _ Element</translation></message>
    <message><source>216</source><translation>Pick a cross section for all its points, or [Element]: </translation></message>
    <message><source>232</source><translation>Slope label [Add/Delete/eXit]: </translation></message>
    <message><source>236</source><translation>Add Delete eXit _ Dodajanje Brisanje Izhod</translation></message>
    <message><source>237</source><translation>
Write the slope as [Percent/Ratio]: </translation></message>
    <message><source>238</source><translation>Percent Ratio _ Procent Razmerje</translation></message>
    <message><source>244</source><translation>
The height stands [Left above/lEft below/Right above/rIght below]: </translation></message>
    <message><source>245</source><translation>Leftabove lEftbelow Rightabove rIghtbelow _ Levozgoraj levOspodaj Desnozgoraj deSnospodaj</translation></message>
    <message><source>50300</source><translation>
Scale of the block &lt;0.5&gt;: </translation></message>
    <message><source>50301</source><translation>List of the areas [Add/Delete/eXit]: </translation></message>
    <message><source>50310</source><translation>
Hatches in the plan [New/Delete]: </translation></message>
    <message><source>50311</source><translation>New Delete _ Nova Brisi</translation></message>
    <message><source>50312</source><translation>Pick the two points of the section between which the hatch lies.</translation></message>
    <message><source>50313</source><translation>First point</translation></message>
    <message><source>50314</source><translation>Second point</translation></message>
    <message><source>50315</source><translation>The hatch is added.</translation></message>
    <message><source>50316</source><translation>Pick a hatch: </translation></message>
    <message><source>50317</source><translation>The hatch is deleted.</translation></message>
    <message><source>50318</source><translation>That cross section belongs to another design object.</translation></message>
    <message><source>50319</source><translation>There is no hatch there.</translation></message>
    <message><source>50320</source><translation>Pick the cross section to delete, on the axis or by one of its elements: </translation></message>
    <message><source>50321</source><translation>Pick a cross section, on the axis or by one of its elements: </translation></message>
    <message><source>50322</source><translation> or [Erase the drawn sections]: </translation></message>
    <message><source>50323</source><translation>Hatches aren't drawn. Switch them on in the settings of the object: page "Body", "Lines and hatching of slopes and ditches".</translation></message>
    <message><source>50330</source><translation>(automatic calculation)</translation></message>
    <message><source>50331</source><translation>A cross section always has its automatic calculation. Single elements are taken out of it by the command RuViPrPrAddElem, Delete.</translation></message>
    <message><source>50332</source><translation>The characteristic profile %s is in the list already, as it stands in the file.</translation></message>
    <message><source>50333</source><translation>There is another characteristic profile %s already, which stays. The one from the file is called %s in the list.</translation></message>
</context>
</TS>
