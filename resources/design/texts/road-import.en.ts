<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51400</source><translation>
Lines passed over: %d, the first: "%s". Numbers need a decimal point (312.45), and blanks between the columns.</translation></message>
    <message><source>51401</source><translation>
Lines passed over: %d, the first: "%s". They don't hold what the columns say.</translation></message>
    <message><source>51402</source><translation>
Sections left out: %d, because a value is missing in their header. The first: "%s".</translation></message>
    <message><source>51403</source><translation>
Sections left out: %d, because there is none of their name. The first: "%s".</translation></message>
    <message><source>51404</source><translation>
Sections left out: %d, because they don't lie on the axis. The first: "%s".</translation></message>
    <message><source>51405</source><translation>
Sections left out: %d, because a number can't be read from which others are reckoned. The first: "%s".</translation></message>
    <message><source>51406</source><translation>
Sections left out: %d, because they have no points. The first: "%s".</translation></message>
    <message><source>51407</source><translation>
Points left out: %d, because a value is missing. The first is in section "%s".</translation></message>
    <message><source>51408</source><translation>
Points left out: %d, because they don't lie on the axis. The first: "%s".</translation></message>
    <message><source>51409</source><translation>
Sections left out: %d, because another one stands at their station. The first: "%s".</translation></message>
    <message><source>51412</source><translation>
Lines passed over: %d, because they stand before the first marker, which begins each section. The first: "%s".</translation></message>
    <message><source>51413</source><translation>
Sections that stand less than a metre beside one that was surveyed before: %d, the first: "%s". Both are kept. If they are the same, delete the new ones, give the former ones these names, and import again: then these get the new ground, and keep what was built on them.</translation></message>
    <message><source>51416</source><translation>
Heights that were typed, or points that were added by hand, and that stay though this survey has others: %d. The first is in section "%s".</translation></message>
    <message><source>51417</source><translation>
Heights that were typed at points that this survey doesn't have, and that are gone: %d. The first was in section "%s".</translation></message>
    <message><source>51419</source><translation>
Lines left out: %d, because their height is 0, as instruments write where none was measured. The first: "%s".</translation></message>
    <message><source>51420</source><translation>
Sections whose names stand in the file for others too, elsewhere along the axis: %d, the first: "%s". Each has its own points.</translation></message>
    <message><source>51421</source><translation>
Sections with points that lie far apart along the axis: %d, the first: "%s". Some may belong to another section: check their names.</translation></message>
    <message><source>51422</source><translation>
Points that have the code of a pole and stand more than 2 m over the ground beside them: %d. The first is in section "%s". They do not count as ground. The edge of a wall or a slope needs another code.</translation></message>
    <message><source>51423</source><translation>
Points that count as ground, though they may stand on a pole or a rail: %d. The first is in section "%s". If they do, write their codes in capitals, and import again.</translation></message>
    <message><source>51424</source><translation>
Lines with two numbers behind the name: %d, the first: "%s". The first number is taken for the station. A name of several words needs quotation marks.</translation></message>
    <message><source>51425</source><translation>
Profiles that are ground for this design object alone: %d. It runs on the line of an older one, for which the terrain stays as it was, also between the profiles. If the ground itself has changed, import the file there as well: "%s".</translation></message>
    <message><source>51426</source><translation>
The points change the terrain, and so the ground of other design objects: %s</translation></message>
    <message><source>51427</source><translation>
Sections whose header has a height, while no line of points has one at the axis: %d, the first: "%s". Their ground doesn't have that height. If it was measured at the axis, import again, and choose "Gets the height from each header line".</translation></message>
    <message><source>51428</source><translation>
Sections left out: %d, because the line below their marker is a point. Put their header there, on a line of its own, and import again. The first: "%s".</translation></message>
    <message><source>51429</source><translation>
Profiles that lie more than 5 m over or under the ground there was before: %d, the first: "%s". Check the heights in the file.</translation></message>
    <message><source>51430</source><translation>
Levelled sections without a reading at the axis: %d, the first: "%s". The profile gets no height from them: that in their header is the benchmark's. If the ground at the axis has this height, add a point there with the header's reading, and import again.</translation></message>
    <message><source>51431</source><translation>
Sections of the same names that were surveyed before at other stations and stay there: %d, the first: "%s". If their station was wrong, delete them, and their ground with them.</translation></message>
    <message><source>51432</source><translation>
Points of former profiles that stay in the terrain: %d. A file has brought them too, or others still stand on them. If their heights are wrong, read that file again.</translation></message>
    <message><source>51433</source><translation>
Sections whose header may be their first point: %d, the first: "%s". If their names and stations are wrong, delete them, and their ground with them. Put their header on a line of its own below the marker, and import again.</translation></message>
    <message><source>51434</source><translation>
Sections that were surveyed farther out before: %d, the first: "%s". Those points are gone. If they still hold, add them to the file, and import again.</translation></message>
    <message><source>51435</source><translation>
Copies of this design object whose sections still stand on the former profiles: %d, the first: "%s". If the ground itself has changed, import the file there as well.</translation></message>
    <message><source>51436</source><translation>
Regular sections that stood less than a metre beside a profile, on the ground from before, and have given way to it: %d, the first at %s.</translation></message>
    <message><source>51437</source><translation>
Cross sections beside or between the profiles that keep the ground from before, also in the quantities: %s. Survey them too, or delete them.</translation></message>
    <message><source>51410</source><translation>Sections read: %d</translation></message>
    <message><source>51411</source><translation>
Sections surveyed before that have their new place and ground: %d</translation></message>
    <message><source>51414</source><translation>
Sections that this list passes over and that keep another cant or offset of their own: %d, from "%s" to "%s".</translation></message>
    <message><source>51418</source><translation>
Sections of a former list that have the same names keep their cant and offset: from "%s" at %s to "%s" at %s. If this list takes their place, delete them.</translation></message>
    <message><source>51415</source><translation>
The list's cant differs from that of the curves, which plan and profile show, by up to %.0lf mm. Type it into the curves' sheets too.</translation></message>
</context>
</TS>
