<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>128</source><translation>The picked entity can't be opened.</translation></message>
    <message><source>132</source><translation>That is no element of a cross section.</translation></message>
    <message><source>133</source><translation>Pick a cross section:</translation></message>
    <message><source>140</source><translation>Length</translation></message>
    <message><source>141</source><translation>X offset</translation></message>
    <message><source>142</source><translation>Y offset</translation></message>
    <message><source>145</source><translation>Slope dy:dx</translation></message>
    <message><source>149</source><translation>Pick an element [List]:</translation></message>
    <message><source>150</source><translation>List _ Seznam</translation></message>
    <message><source>151</source><translation>Pick a marked point of the element:</translation></message>
    <message><source>152</source><translation>That is no point of an element.</translation></message>
    <message><source>154</source><translation>The point belongs to another cross section.</translation></message>
    <message><source>196</source><translation>List _ Seznam</translation></message>
    <message><source>197</source><translation>Pick an element and then, if you wish, one of its points [List]:</translation></message>
    <message><source>213</source><translation>Element %s added.</translation></message>
    <message><source>234</source><translation>Pick the element with the start point [List/New point/Axis]:</translation></message>
    <message><source>235</source><translation>List Newpoint Axis _ Seznam Novatocka Os</translation></message>
    <message><source>247</source><translation>Area %s added.</translation></message>
    <message><source>248</source><translation>Label %s added.</translation></message>
    <message><source>50000</source><translation>First give a point from which the slope starts.</translation></message>
    <message><source>50001</source><translation>That point can't be calculated in this section.</translation></message>
</context>
</TS>
