<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>117</source><translation>
Place of the stake-out table [Delete]: </translation></message>
    <message><source>118</source><translation>Read the ground of all cross sections again?</translation></message>
    <message><source>119</source><translation>The section isn't on the axis, so its points are not stored.</translation></message>
    <message><source>120</source><translation>Ground source</translation></message>
    <message><source>121</source><translation>Surface</translation></message>
    <message><source>122</source><translation>Terrain points</translation></message>
    <message><source>123</source><translation>Own points</translation></message>
    <message><source>3979</source><translation>The value entered is not valid.</translation></message>
    <message><source>4040</source><translation>Import cross sections</translation></message>
    <message><source>4042</source><translation>X</translation></message>
    <message><source>4043</source><translation>Y</translation></message>
    <message><source>4044</source><translation>Z</translation></message>
    <message><source>4051</source><translation>Choose what the column holds.</translation></message>
    <message><source>4052</source><translation>Description</translation></message>
    <message><source>4143</source><translation>Import the ground of the longitudinal profile</translation></message>
    <message><source>4144</source><translation>%d points read.</translation></message>
    <message><source>4181</source><translation>Name</translation></message>
    <message><source>4182</source><translation>Offset</translation></message>
    <message><source>52300</source><translation>Name</translation></message>
    <message><source>52301</source><translation>Station</translation></message>
    <message><source>52302</source><translation>Total volume</translation></message>
    <message><source>52303</source><translation>The stretch from %s to %s is not counted.</translation></message>
    <message><source>52304</source><translation>Section %s isn't on the axis.</translation></message>
    <message><source>52305</source><translation>Volumes by cross section</translation></message>
    <message><source>52306</source><translation>From %s to %s the earth is counted twice: the sections lie over each other, or over those of another stretch.</translation></message>
    <message><source>52307</source><translation>From %s to %s only your own elements are counted.</translation></message>
    <message><source>52308</source><translation>Total quantities from %s to %s</translation></message>
    <message><source>52310</source><translation>New</translation></message>
    <message><source>52311</source><translation>No section was added.</translation></message>
    <message><source>52312</source><translation>Sections read from the list: %d, of which new: %d</translation></message>
    <message><source>52313</source><translation>Select the sections first.</translation></message>
    <message><source>52314</source><translation>%s is no place for a cross section: it lies off the axis, or another section stands there.</translation></message>
    <message><source>52315</source><translation>That would make %.0lf cross sections, more than the program can carry. Choose an interval of %.2lf m or more.</translation></message>
    <message><source>52316</source><translation>No regular cross sections stand before %s. To have more of them on a stretch only, add them by &quot;Import list...&quot;.</translation></message>
    <message><source>52320</source><translation>The file %s can't be opened.</translation></message>
    <message><source>52321</source><translation>Say what the file's columns hold.</translation></message>
    <message><source>54162</source><translation>%ld cross sections, from %s to %s</translation></message>
    <message><source>54165</source><translation>%s, with the cant and offset of a list, which the track around follows</translation></message>
    <message><source>54166</source><translation>The terrain has the ground points that were measured there. Delete them too? Choose Yes if they are wrong, as after a mistyped station.</translation></message>
    <message><source>54167</source><translation>%s takes its surveyed ground along. The terrain keeps these points where they were: %d. If the station was wrong, correct it in the survey's file as well and import that again: then they go.</translation></message>
    <message><source>54163</source><translation>The terrain's own point is back where you had changed one. Delete it too to leave it out.</translation></message>
    <message><source>54164</source><translation>
Points changed in the terrain itself: %d. The ground of other cross sections changes with them.</translation></message>
</context>
</TS>
