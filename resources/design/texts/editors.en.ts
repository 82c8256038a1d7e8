<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>101</source><translation>Undo Delete Edit seCtion _ Undo Delete Edit pRofil</translation></message>
    <message><source>102</source><translation>
New apex of the grade line [Undo/Delete/Edit/seCtion]: </translation></message>
    <message><source>103</source><translation>Undo Add seCtion _ Undo Add pRofil</translation></message>
    <message><source>104</source><translation>
Pick an apex of the grade line [Undo/Add/seCtion]: </translation></message>
    <message><source>4062</source><translation>Undo Delete Edit Join aPex Insert _ Undo Delete Edit Slok Teme Insert</translation></message>
    <message><source>4063</source><translation>
First point of a new arc [Undo/Delete/Edit/Join/aPex/Insert]: </translation></message>
    <message><source>4064</source><translation>
Pick the curve before which the arc goes: </translation></message>
    <message><source>4065</source><translation>
First point of the arc: </translation></message>
    <message><source>4066</source><translation>
Second point of the arc: </translation></message>
    <message><source>4067</source><translation>Tangents Add seCtion Delete Join Undo _ Tangente Add pRofil Delete Slok Undo</translation></message>
    <message><source>4068</source><translation>
Pick a curve [Tangents/Add/seCtion/Delete/Join/Undo]: </translation></message>
    <message><source>4069</source><translation>The axis has no curves yet.</translation></message>
    <message><source>4070</source><translation>Numeric aRc _ Numericno Lok</translation></message>
    <message><source>4071</source><translation>
New place of the apex [Numeric/aRc]: </translation></message>
    <message><source>4072</source><translation>Numeric aPex Transition _ Numericno Teme Delna</translation></message>
    <message><source>4073</source><translation>
First point of the arc [Numeric/aPex/Transition]: </translation></message>
    <message><source>4074</source><translation>
Second point of the arc: </translation></message>
    <message><source>4075</source><translation>
Pick a curve to delete: </translation></message>
    <message><source>4076</source><translation>There is no curve to delete.</translation></message>
    <message><source>4077</source><translation>Undo Delete seCtion aRc Edit Join Insert _ Undo Delete pRofil Lok Edit Slok Insert</translation></message>
    <message><source>4078</source><translation>
New apex [Undo/Delete/seCtion/aRc/Edit/Join/Insert]: </translation></message>
    <message><source>4079</source><translation>
Pick the curve before which the apex goes: </translation></message>
    <message><source>4080</source><translation>
Place of the inserted apex: </translation></message>
    <message><source>4081</source><translation>Station Erase _ Stacionaza Brisi</translation></message>
    <message><source>4082</source><translation>
Pick the place of a cross section [Station/Erase]: </translation></message>
    <message><source>4083</source><translation>The point has no place on the axis.</translation></message>
    <message><source>4084</source><translation>
Where to draw it: </translation></message>
    <message><source>4085</source><translation>Station of the section</translation></message>
    <message><source>4086</source><translation>
Station: </translation></message>
    <message><source>4089</source><translation>Parallel Rotate poLar Deflection _ Paralelno Rotacija poLarno Alfa</translation></message>
    <message><source>4090</source><translation>
Move a tangent [Parallel/Rotate/poLar/Deflection]: </translation></message>
    <message><source>4091</source><translation>
Pick a tangent [Undo]: </translation></message>
    <message><source>4092</source><translation>
Distance: </translation></message>
    <message><source>4093</source><translation>
Side to move it to: </translation></message>
    <message><source>4094</source><translation>Undo _ Undo</translation></message>
    <message><source>4095</source><translation>
Pivot: </translation></message>
    <message><source>4096</source><translation>The point doesn't lie beside the tangent.</translation></message>
    <message><source>4097</source><translation>
Point in the direction of the tangent [Angle]: </translation></message>
    <message><source>4098</source><translation>Turning a tangent about a point on it</translation></message>
    <message><source>4099</source><translation>Laying a tangent through a point in a direction</translation></message>
    <message><source>4100</source><translation>Moving a tangent parallel to itself</translation></message>
    <message><source>4101</source><translation>Angle _ Kot</translation></message>
    <message><source>4102</source><translation>
Angle to turn it by, counter-clockwise: </translation></message>
    <message><source>4103</source><translation>
Pick a curve [Undo]: </translation></message>
    <message><source>4104</source><translation>Turning a tangent about an apex to a deflection angle</translation></message>
    <message><source>4105</source><translation>
Pick the tangent to turn: </translation></message>
    <message><source>4106</source><translation>The tangent doesn't belong to that curve.</translation></message>
    <message><source>4107</source><translation>
Deflection angle, or a point in the direction of the tangent: </translation></message>
    <message><source>4108</source><translation>Undo _ Undo</translation></message>
    <message><source>4136</source><translation>No point can be added at this station.</translation></message>
    <message><source>4137</source><translation>The stretch wasn't added: it reaches into the next one.</translation></message>
    <message><source>4138</source><translation>The stretch was cancelled.</translation></message>
    <message><source>4139</source><translation>The road has no stretches of cross-fall.</translation></message>
    <message><source>4140</source><translation>The stretch was deleted.</translation></message>
    <message><source>4141</source><translation>
Stretch</translation></message>
    <message><source>4167</source><translation>Joining needs at least two curves.</translation></message>
    <message><source>4168</source><translation>
Close the straight by [Rotating/Lengthening]: </translation></message>
    <message><source>4169</source><translation>Rotating Lengthening _ Rotacija Podaljsevanje</translation></message>
    <message><source>4170</source><translation>
Pivot of the tangent [Middle] &lt;Middle&gt;: </translation></message>
    <message><source>4171</source><translation>Middle _ Sredina</translation></message>
    <message><source>4172</source><translation>There is no tangent beside this point.</translation></message>
    <message><source>4173</source><translation>
Lengthen the transitions [Ratio/Previous/Next/Evenly] &lt;Ratio&gt;: </translation></message>
    <message><source>4174</source><translation>Ratio Previous Next Evenly _ Razmerju Prejsnja Naslednja Enakomerno</translation></message>
    <message><source>4175</source><translation>
Pick the tangent between the two curves: </translation></message>
    <message><source>51200</source><translation>No arc passes through these three points.</translation></message>
    <message><source>51201</source><translation>The tangent stays: the new one must cross the tangents before and after it, so the first and the last can't be moved.</translation></message>
    <message><source>51202</source><translation>That is no angle.</translation></message>
    <message><source>51203</source><translation>Lengthening in ratio needs a radius in both curves.</translation></message>
    <message><source>51204</source><translation>A stretch without points isn't added.</translation></message>
    <message><source>51205</source><translation>There is nothing to undo.</translation></message>
    <message><source>51206</source><translation>The deflection must be more than 40 degrees.</translation></message>
    <message><source>51208</source><translation>Numeric aPex _ Numericno Teme</translation></message>
    <message><source>51209</source><translation>
First point of the arc [Numeric/aPex]: </translation></message>
</context>
</TS>
