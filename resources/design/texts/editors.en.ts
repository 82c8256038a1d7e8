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
    <message><source>4136</source><translation>The road has no such station.</translation></message>
    <message><source>4137</source><translation>The stretch wasn't added: it reaches into the next one.</translation></message>
    <message><source>4138</source><translation>The stretch was cancelled.</translation></message>
    <message><source>4139</source><translation>The road has no stretches of cross-fall.</translation></message>
    <message><source>4140</source><translation>The stretch was deleted.</translation></message>
    <message><source>4141</source><translation>the stretch %.3lf - %.3lf</translation></message>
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
    <message><source>54000</source><translation>No curve can be found there.</translation></message>
    <message><source>54001</source><translation>
New place of the apex [Numeric]: </translation></message>
    <message><source>54002</source><translation>Numeric _ Numericno</translation></message>
    <message><source>54003</source><translation>
Pick an apex to delete: </translation></message>
    <message><source>54004</source><translation>
Pick an apex [Add/seCtion/Undo]: </translation></message>
    <message><source>54005</source><translation>Add seCtion Undo _ Add pRofil Undo</translation></message>
    <message><source>54006</source><translation>
Pick the place of a cross section [Station/Erase]: </translation></message>
    <message><source>54007</source><translation>
Station: </translation></message>
    <message><source>54008</source><translation>
Where to draw it: </translation></message>
    <message><source>54009</source><translation>Station of the section</translation></message>
    <message><source>54010</source><translation>
Stretches of cross-fall [Add/Delete]: </translation></message>
    <message><source>54011</source><translation>Delete Add _ Delete Add</translation></message>
    <message><source>54012</source><translation>
Station; beyond its ends the stretch runs out to the neighbouring cross-falls [End]: </translation></message>
    <message><source>54013</source><translation>End _ End</translation></message>
    <message><source>54014</source><translation>
Cross-fall in %, positive falls to the left: </translation></message>
    <message><source>54015</source><translation>
Pick a stretch: </translation></message>
    <message><source>54016</source><translation>Pick a polyline: </translation></message>
    <message><source>54017</source><translation>
Additional axis [New/Existing/Polyline]: </translation></message>
    <message><source>54018</source><translation>New Existing Polyline _ Nova Obstojeca izPolilinije</translation></message>
    <message><source>54019</source><translation>
Name of the axis: </translation></message>
    <message><source>54020</source><translation>
That axis exists already. Edit it? [Yes/No]: </translation></message>
    <message><source>54021</source><translation>
Pick a point near the axis [Name]: </translation></message>
    <message><source>54022</source><translation>The axis %s is chosen.</translation></message>
    <message><source>54023</source><translation>There is no additional axis named %s.</translation></message>
    <message><source>54024</source><translation>
Additional grade line [New/Existing]: </translation></message>
    <message><source>54025</source><translation>New Existing _ Nova Obstojeca</translation></message>
    <message><source>54026</source><translation>
Name of the grade line: </translation></message>
    <message><source>54027</source><translation>
That grade line exists already. Edit it? [Yes/No]: </translation></message>
    <message><source>54028</source><translation>
Pick a point near the grade line [Name]: </translation></message>
    <message><source>54029</source><translation>The grade line %s is chosen.</translation></message>
    <message><source>54030</source><translation>There is no additional grade line named %s.</translation></message>
    <message><source>54031</source><translation>Yes No _ Da Ne</translation></message>
    <message><source>54032</source><translation>Name _ Naziv</translation></message>
    <message><source>54033</source><translation>Smaller Larger _ Manjsi Vecji</translation></message>
    <message><source>54034</source><translation>
Move the arc with which radius [Smaller/Larger]: </translation></message>
    <message><source>54035</source><translation>
Which transition to change [1/2]: </translation></message>
    <message><source>54036</source><translation>
The transition is %.4lf long.</translation></message>
    <message><source>54037</source><translation>
New length of the partial transition: </translation></message>
    <message><source>54038</source><translation>The curve has no partial transition.</translation></message>
    <message><source>54039</source><translation>There is no neighbouring curve with an arc.</translation></message>
    <message><source>54040</source><translation>No partial transition of that length fits between the two arcs.</translation></message>
    <message><source>54041</source><translation>Attempt %d</translation></message>
    <message><source>54042</source><translation>The curves are joined.</translation></message>
    <message><source>54043</source><translation>There is no solution. "Undo" takes back what the search has changed.</translation></message>
    <message><source>54044</source><translation>
Third point of the arc: </translation></message>
    <message><source>54045</source><translation>Pick the first line: </translation></message>
    <message><source>54046</source><translation>Pick the second line: </translation></message>
    <message><source>54047</source><translation>The lines don't cross.</translation></message>
    <message><source>54048</source><translation>
Pick a point in the corner to be rounded: </translation></message>
    <message><source>54049</source><translation>Radius of the middle arc: </translation></message>
    <message><source>54050</source><translation>Type a station, such as 550 or 0+550.</translation></message>
    <message><source>54051</source><translation>An apex stands there already.</translation></message>
    <message><source>54052</source><translation>The axis runs along this polyline already, and can't go on with it. To lay it anew, delete its apexes first.</translation></message>
    <message><source>54053</source><translation>
Between the axis and the polyline there were %.2f m: a straight leads over them.</translation></message>
    <message><source>54054</source><translation>To reach this polyline the road would lead back along itself. To let the axis begin earlier, insert apexes before its first one.</translation></message>
    <message><source>54057</source><translation>An axis can be taken from a polyline only. Join lines and arcs to one first.</translation></message>
    <message><source>54059</source><translation>There is an additional axis of that name already. Give this one another name. An edge that follows the old one goes over to it when you bind it again.</translation></message>
    <message><source>54060</source><translation>An additional axis, a grade line or an element of the cross sections has that name already, and the sections would show only one of them. Give this one another name.</translation></message>
    <message><source>54056</source><translation>This bend consisted of several arcs. It is one curve now: pick it at its own apex.</translation></message>
    <message><source>54061</source><translation>An axis has no curve at its first and its last apex, so this arc would be lost. Lay it anew by three points, or lead the axis on beyond it first.</translation></message>
    <message><source>54062</source><translation>With its apex there, this curve of more than 180 degrees would turn the other way. Lay it anew by three points, or move one of the straights beside it.</translation></message>
</context>
</TS>
