<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message>
        <source>102</source>
        <translation>New point, or one between two points [New/Existing]</translation>
    </message>
    <message>
        <source>103</source>
        <translation>New Existing _ Nove Obstojece</translation>
    </message>
    <message>
        <source>104</source>
        <translation>The second entity is not a terrain point.</translation>
    </message>
    <message>
        <source>105</source>
        <translation>Place of the new point between them</translation>
    </message>
    <message>
        <source>106</source>
        <translation>Name</translation>
    </message>
    <message>
        <source>107</source>
        <translation>Description</translation>
    </message>
    <message>
        <source>108</source>
        <translation>First point</translation>
    </message>
    <message>
        <source>109</source>
        <translation>Second point</translation>
    </message>
    <message>
        <source>110</source>
        <translation>Height</translation>
    </message>
    <message>
        <source>111</source>
        <translation>The perpendicular from there does not meet the line between the points.</translation>
    </message>
    <message>
        <source>112</source>
        <translation>The first entity is not a terrain point.</translation>
    </message>
    <message>
        <source>113</source>
        <translation>The surface has no points.</translation>
    </message>
    <message>
        <source>115</source>
        <translation>Select a point group first.</translation>
    </message>
    <message>
        <source>116</source>
        <translation>The group has been deleted.</translation>
    </message>
    <message>
        <source>495</source>
        <translation>Heights that you had typed, and that were deleted with the points. Type them again when the points are back (x, y, height, name):%s</translation>
    </message>
    <message>
        <source>120</source>
        <translation>Select terrain points and lines</translation>
    </message>
    <message>
        <source>121</source>
        <translation>Export points</translation>
    </message>
    <message>
        <source>122</source>
        <translation>Select drawn terrain points</translation>
    </message>
    <message>
        <source>482</source>
        <translation>Select drawn terrain points and lines</translation>
    </message>
    <message>
        <source>123</source>
        <translation>Select 3D break lines</translation>
    </message>
    <message>
        <source>124</source>
        <translation>3D break lines added:</translation>
    </message>
    <message>
        <source>125</source>
        <translation>Select a drawn terrain point</translation>
    </message>
    <message>
        <source>126</source>
        <translation>Select drawn terrain lines</translation>
    </message>
    <message>
        <source>127</source>
        <translation>Select blocks that mark terrain points</translation>
    </message>
    <message>
        <source>128</source>
        <translation>Are the selected lines break lines? [Yes/No]</translation>
    </message>
    <message>
        <source>129</source>
        <translation>Lines that became break lines: %ld</translation>
    </message>
    <message>
        <source>130</source>
        <translation>Lines that are no longer break lines: %ld</translation>
    </message>
    <message>
        <source>131</source>
        <translation>Enter the name of the block.</translation>
    </message>
    <message>
        <source>133</source>
        <translation>The point has been changed.</translation>
    </message>
    <message>
        <source>134</source>
        <translation>The selected entity is not a terrain point.</translation>
    </message>
    <message>
        <source>135</source>
        <translation>Points and lines deleted: %ld</translation>
    </message>
    <message>
        <source>136</source>
        <translation>Ground height: %.3lf m</translation>
    </message>
    <message>
        <source>138</source>
        <translation>The terrain has no height here.</translation>
    </message>
    <message>
        <source>178</source>
        <translation>Entities read</translation>
    </message>
    <message>
        <source>237</source>
        <translation>Lowest height to use</translation>
    </message>
    <message>
        <source>273</source>
        <translation>Keep the 3D break lines that are there? [Yes/No]</translation>
    </message>
    <message>
        <source>274</source>
        <translation>Yes No _ Da Ne</translation>
    </message>
    <message>
        <source>276</source>
        <translation>The file could not be written completely.</translation>
    </message>
    <message>
        <source>277</source>
        <translation>The file is not accessible.</translation>
    </message>
    <message>
        <source>278</source>
        <translation>The file is damaged and cannot be read.</translation>
    </message>
    <message>
        <source>279</source>
        <translation>The file was written by a newer version of the program.</translation>
    </message>
    <message>
        <source>280</source>
        <translation>This is not a terrain project.</translation>
    </message>
    <message>
        <source>281</source>
        <translation>The terrain project has not been saved.</translation>
    </message>
    <message>
        <source>282</source>
        <translation>The terrain project has changed. Do you want to save it?</translation>
    </message>
    <message>
        <source>283</source>
        <translation>Terrain</translation>
    </message>
    <message>
        <source>284</source>
        <translation>Terrain project</translation>
    </message>
    <message>
        <source>285</source>
        <translation>Import points and lines from the drawing</translation>
    </message>
    <message>
        <source>286</source>
        <translation>Import points from blocks</translation>
    </message>
    <message>
        <source>287</source>
        <translation>Import points from a file</translation>
    </message>
    <message>
        <source>288</source>
        <translation>Add points</translation>
    </message>
    <message>
        <source>289</source>
        <translation>Delete points</translation>
    </message>
    <message>
        <source>290</source>
        <translation>Change a point</translation>
    </message>
    <message>
        <source>291</source>
        <translation>Draw points and lines</translation>
    </message>
    <message>
        <source>292</source>
        <translation>Draw triangles</translation>
    </message>
    <message>
        <source>293</source>
        <translation>Erase what is drawn</translation>
    </message>
    <message>
        <source>294</source>
        <translation>Height at a point</translation>
    </message>
    <message>
        <source>305</source>
        <translation>Highest height to use</translation>
    </message>
    <message>
        <source>306</source>
        <translation>Entities with ground found: %ld of %ld</translation>
    </message>
    <message>
        <source>494</source>
        <translation>Entities passed over: %ld. The ground comes from points, 3D faces, blocks, lines and polylines, but not from texts, splines, arcs and circles.</translation>
    </message>
    <message>
        <source>307</source>
        <translation>Entities left out: %ld, not between the heights %.3lf and %.3lf m</translation>
    </message>
    <message>
        <source>308</source>
        <translation>Points added: %ld, lines: %ld</translation>
    </message>
    <message>
        <source>309</source>
        <translation>Heights: %.3lf to %.3lf m</translation>
    </message>
    <message>
        <source>310</source>
        <translation>Blocks found: %ld among %ld selected entities</translation>
    </message>
    <message>
        <source>311</source>
        <translation>Blocks left out: %ld, not between the heights %.3lf and %.3lf m</translation>
    </message>
    <message>
        <source>313</source>
        <translation>Points added: %ld</translation>
    </message>
    <message>
        <source>314</source>
        <translation>Terrain 2</translation>
    </message>
    <message>
        <source>316</source>
        <translation>The surface has been deleted.</translation>
    </message>
    <message>
        <source>317</source>
        <translation>Drawing the terrain</translation>
    </message>
    <message>
        <source>318</source>
        <translation>Triangulating</translation>
    </message>
    <message>
        <source>400</source>
        <translation>Select a surface in the tree first.</translation>
    </message>
    <message>
        <source>401</source>
        <translation>The surface has no points yet.</translation>
    </message>
    <message>
        <source>402</source>
        <translation>This surface is edited in the civil edition, where it was made.</translation>
    </message>
    <message>
        <source>403</source>
        <translation>A grid of heights cannot be changed here.</translation>
    </message>
    <message>
        <source>404</source>
        <translation>The group is empty.</translation>
    </message>
    <message>
        <source>405</source>
        <translation>The commands of this surface are in its menu (right click).</translation>
    </message>
    <message>
        <source>406</source>
        <translation>There are no civil surfaces.</translation>
    </message>
    <message>
        <source>407</source>
        <translation>An existing surface cannot be changed to this kind.</translation>
    </message>
    <message>
        <source>408</source>
        <translation>The project has no surfaces yet. Make one in the menu of the project (right click).</translation>
    </message>
    <message>
        <source>409</source>
        <translation>Lines passed over: %ld. The first is line %ld: "%s". Expected is "x y z" or "name x y z description", with a decimal point.</translation>
    </message>
    <message>
        <source>410</source>
        <translation>Points left out: %ld, because a point of another height stands at their place. The first is line %ld: "%s". If they correct these, delete the points there and import again.</translation>
    </message>
    <message>
        <source>411</source>
        <translation>Lines passed over: %ld. The first is line %ld: "%s". Expected is "x y z", with a decimal point.</translation>
    </message>
    <message>
        <source>412</source>
        <translation>Points left out: %ld, because a point of another height stands at their place. The first is at %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>413</source>
        <translation>Points left out: %ld, because their coordinates are too large. The first is at %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>414</source>
        <translation>Break lines left out: %ld, because a point of another height stands where they have a vertex. The first such place is %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>415</source>
        <translation>Upright pieces of lines left out: %ld, because the ground has one height at a place. The first is at %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>416</source>
        <translation>Blocks left out: %ld, because their height is no number. The first is at %.3lf, %.3lf: "%s".</translation>
    </message>
    <message>
        <source>417</source>
        <translation>Vertices of lines that got the height of the point at their place: %ld. The first is at %.3lf, %.3lf.</translation>
    </message>
    <message>
        <source>418</source>
        <translation>Break lines cross at %.3lf, %.3lf with heights %.3lf and %.3lf m. The ground has the first one there.</translation>
    </message>
    <message>
        <source>419</source>
        <translation>Entities left out: %ld, because they show designs of this workspace or the terrain itself. To take them as ground, copy them first.</translation>
    </message>
    <message>
        <source>420</source>
        <translation>The points can't be drawn: the drawing has no block '%s', and there is no file '%s' to take it from.</translation>
    </message>
    <message>
        <source>430</source>
        <translation>Terrain saved: %s</translation>
    </message>
    <message>
        <source>32796</source>
        <translation>Block name</translation>
    </message>
    <message>
        <source>33151</source>
        <translation>Attribute with the height</translation>
    </message>
    <message>
        <source>33152</source>
        <translation>Attribute with the name</translation>
    </message>
    <message>
        <source>33153</source>
        <translation>Attribute with the description</translation>
    </message>
    <message>
        <source>50000</source>
        <translation>Points read: %ld</translation>
    </message>
    <message>
        <source>50001</source>
        <translation>No point was taken from the file '%s'.</translation>
    </message>
    <message>
        <source>490</source>
        <translation>Points written: %ld</translation>
    </message>
    <message>
        <source>491</source>
        <translation>Break lines that a file of points cannot hold: %ld. Without them, the ground has other heights beside these lines.</translation>
    </message>
    <message>
        <source>50002</source>
        <translation>Pick a point</translation>
    </message>
    <message>
        <source>50003</source>
        <translation>Points drawn: %ld</translation>
    </message>
    <message>
        <source>50005</source>
        <translation>Points removed: %ld</translation>
    </message>
    <message>
        <source>50006</source>
        <translation>There is no surface.</translation>
    </message>
    <message>
        <source>50007</source>
        <translation>Select the points to remove from the surface</translation>
    </message>
    <message>
        <source>50008</source>
        <translation>Nothing is selected.</translation>
    </message>
    <message>
        <source>50009</source>
        <translation>Select the outlines of the areas</translation>
    </message>
    <message>
        <source>50010</source>
        <translation>No line is selected.</translation>
    </message>
    <message>
        <source>50011</source>
        <translation>Choose a closed polyline.</translation>
    </message>
    <message>
        <source>461</source>
        <translation>line</translation>
    </message>
    <message>
        <source>462</source>
        <translation>selected points of %s</translation>
    </message>
    <message>
        <source>463</source>
        <translation>%d points of the file have heights that no ground has. They are left out.</translation>
    </message>
    <message>
        <source>464</source>
        <translation>Points that the terrain had already: %ld</translation>
    </message>
    <message>
        <source>483</source>
        <translation>Points with a corrected code: %ld</translation>
    </message>
    <message>
        <source>485</source>
        <translation>Of these count as ground now, and did not before: %ld. The first is at %.3lf, %.3lf. If it stands on a pole or a rail, give them their former codes.</translation>
    </message>
    <message>
        <source>486</source>
        <translation>Points that stay out of the ground by their former codes, though the survey has numbers in place of these: %ld. The first is at %.3lf, %.3lf. If it is ground, correct its code.</translation>
    </message>
    <message>
        <source>465</source>
        <translation>Points that came again under their names, and have their new places and heights: %ld</translation>
    </message>
    <message>
        <source>466</source>
        <translation>As a whole, the survey has moved by %.2lf m.</translation>
    </message>
    <message>
        <source>492</source>
        <translation>At least half of them are %.0lf m or more higher or lower now. If the file has other numbers in place of the heights, import the former one again.</translation>
    </message>
    <message>
        <source>467</source>
        <translation>Break lines that came again, in place of the former ones: %ld</translation>
    </message>
    <message>
        <source>468</source>
        <translation>Break lines that run beside a former one: %ld. The first is at %.3lf, %.3lf. If they correct it, choose "Draw lines" for "Break lines from the drawing", delete both there with "Delete points", and import this drawing again.</translation>
    </message>
    <message>
        <source>471</source>
        <translation>New points over or under the former ground: %ld. The farthest lies %.2lf m off it, at %.3lf, %.3lf. Where you have deleted the former points and break lines, that is only a straight line across the gap. Elsewhere they stay: if the ground has changed, delete them there and import again.</translation>
    </message>
    <message>
        <source>487</source>
        <translation>Other places with such points: %ld. Farthest off the former ground: %s.</translation>
    </message>
    <message>
        <source>489</source>
        <translation>Points of the former ground that stick out between new ones: %ld, and break lines: %ld. The farthest lies %.2lf m off the new ground, at %.3lf, %.3lf. If the ground has changed there, delete them.</translation>
    </message>
    <message>
        <source>479</source>
        <translation>Points that cross sections or terrain lines have at other heights: %ld. If this survey corrects them, import it there too.</translation>
    </message>
    <message>
        <source>472</source>
        <translation>Points of the former survey that are not in this one, and stay: %ld. The first is %s at %.3lf, %.3lf. Delete them if they were wrong.</translation>
    </message>
    <message>
        <source>484</source>
        <translation>Points that had been deleted, and have come again: %ld. The first is at %.3lf, %.3lf. Delete them again if they were wrong.</translation>
    </message>
    <message>
        <source>480</source>
        <translation>Points whose names former ones have elsewhere: %ld. The first is %s, also at %.3lf, %.3lf. Both stay: delete the former ones if they were wrong. Where they lie among right ones, choose "Delete the group's points" and import all right files again.</translation>
    </message>
    <message>
        <source>481</source>
        <translation>Vertices of break lines that keep their former places and heights beside or between corrected points: %ld. The first is at %.3lf, %.3lf. If the lines were drawn after the former survey, delete them and import corrected ones.</translation>
    </message>
    <message>
        <source>473</source>
        <translation>Points that lie some %.0lf km from all others: %ld. The first is at %.3lf, %.3lf. The ground reaches out to them. If east (x) and north (y) are exchanged or mistyped there, delete these points and import them again.</translation>
    </message>
    <message>
        <source>476</source>
        <translation>Points that have the code of a pole and stand more than 2 m over the ground beside them: %ld, the first at %.3lf, %.3lf. They do not count as ground. The edge of a wall or a slope needs another code.</translation>
    </message>
    <message>
        <source>488</source>
        <translation>Points that count as ground, though they may stand on a pole or a rail: %ld, the first at %.3lf, %.3lf. If they do, write their codes in capitals (%s), and import again.</translation>
    </message>
    <message>
        <source>477</source>
        <translation>Points on rails that were measured there before: %ld (%s). If the track has been lifted or shifted since, delete the former ones: its old and its new place would be mixed.</translation>
    </message>
    <message>
        <source>493</source>
        <translation>Lines that run along rails: %ld, the first at %.3lf, %.3lf. Like the rails, they do not count as ground.</translation>
    </message>
    <message>
        <source>475</source>
        <translation>Roads and all other objects stand on the first surface, %s.</translation>
    </message>
    <message>
        <source>474</source>
        <translation>Lines left out: %ld, because their height is 0, as instruments write where none was measured. The first is line %ld: "%s".</translation>
    </message>
    <message>
        <source>469</source>
        <translation>Triangles of which the ground has only the corners: %ld. Where it must follow their edges, import these as break lines.</translation>
    </message>
    <message>
        <source>50012</source>
        <translation>Give the surface a name.</translation>
    </message>
    <message>
        <source>50013</source>
        <translation>Choose a civil surface.</translation>
    </message>
    <message>
        <source>50014</source>
        <translation>The line crosses edges of triangles: %ld</translation>
    </message>
    <message>
        <source>50020</source>
        <translation>No block is selected. Select the blocks that mark terrain points.</translation>
    </message>
    <message>
        <source>50021</source>
        <translation>Blocks selected: %ld, of %ld kinds.</translation>
    </message>
    <message>
        <source>50022</source>
        <translation>No selected block is called '%s'.</translation>
    </message>
    <message>
        <source>50023</source>
        <translation>The selected blocks have no attribute '%s'.</translation>
    </message>
</context>
</TS>
