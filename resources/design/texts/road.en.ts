<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>10</source><translation>Station</translation></message>
    <message><source>11</source><translation>Ground level</translation></message>
    <message><source>17</source><translation>Horizontal geometry</translation></message>
    <message><source>18</source><translation>Grades</translation></message>
    <message><source>19</source><translation>Superelevation</translation></message>
    <message><source>20</source><translation>Cross-falls</translation></message>
    <message><source>23</source><translation>Design level</translation></message>
    <message><source>4199</source><translation>Left asphalt edge</translation></message>
    <message><source>4202</source><translation>Right asphalt edge</translation></message>
    <message><source>51100</source><translation>The cross sections have no grade line %s.</translation></message>
    <message><source>51101</source><translation>The cross sections have no ground %s.</translation></message>
    <message><source>51102</source><translation>The slopes don't reach the ground %s.</translation></message>
    <message><source>51103</source><translation>at station %s</translation></message>
    <message><source>51104</source><translation>between stations %s and %s</translation></message>
    <message><source>51105</source><translation>Section</translation></message>
    <message><source>51106</source><translation>A point of the cross sections doesn't reach the additional axis or grade line that it is bound to %s.</translation></message>
    <message><source>51107</source><translation>Widenings and additional lanes are for one carriageway only. This road has two, so its own have no effect. For an exit or entry lane, bind an edge of the road to a line of your own.</translation></message>
    <message><source>51108</source><translation>%s isn't drawn or counted %s: what it follows in the section is missing there, or too short for it.</translation></message>
    <message><source>51167</source><translation>%s stands in the carriageway %s: it was drawn beside that, but keeps its distance from the axis. Draw it anew there, begun from the shoulder.</translation></message>
    <message><source>51174</source><translation>%s stands in the gutter or on the sidewalk %s: it keeps its distance from the axis. Draw it anew there, begun from the shoulder.</translation></message>
    <message><source>51168</source><translation>The foot of %s hangs in the air over the shoulder %s: it keeps its height over the grade line. Draw it anew there, begun from the shoulder.</translation></message>
    <message><source>51185</source><translation>The foot of %s isn't in the ground %s, as where it was drawn, but in the fill over that: it keeps its shape. If it is a wall that holds the fill, draw it deeper there.</translation></message>
    <message><source>51184</source><translation>%s lies over the carriageway %s, where the cut takes that soil away, but counts all the same. If soft ground is exchanged under the road, delete it there.</translation></message>
    <message><source>51169</source><translation>%s doesn't fit its slope %s: that is lower there, or has another inclination. Draw it anew there.</translation></message>
    <message><source>51246</source><translation>%s lies on the river's bed %s, or little above it: the bank on which it was drawn is missing there, or ends at its foot. Delete it there, and draw it anew where it should go on.</translation></message>
    <message><source>51182</source><translation>%s stands on another berm %s: it keeps to its berm's number, counted from the road. Draw it anew there, on its own berm.</translation></message>
    <message><source>51173</source><translation>%s isn't at a cut %s, unlike where it was drawn. If it is a wall that holds the cut, delete it there.</translation></message>
    <message><source>51172</source><translation>%s isn't at a fill %s, unlike where it was drawn. If it is a wall that holds the fill, delete it there.</translation></message>
    <message><source>51109</source><translation>%s is missing %s, and isn't counted there: the sections on either side have it each in its own way.</translation></message>
    <message><source>51110</source><translation>Sections</translation></message>
    <message><source>51111</source><translation>Out of date</translation></message>
    <message><source>51112</source><translation>
Stopped. The edit holds, but the drawn cross sections and stake-out points are still those from before it. The sections are marked as out of date; they follow with the next edit, or when the plan is drawn.</translation></message>
    <message><source>51113</source><translation>Cross sections that are too wide for their sheet: %d, the first is %s. Choose a smaller scale or a larger sheet.</translation></message>
    <message><source>51114</source><translation>Cross sections that are too high for their sheet, which is made higher: %d, the first is %s. Choose a smaller scale, a larger sheet or fewer rows.</translation></message>
    <message><source>51122</source><translation>Lines and texts of yours that have stayed behind: %d. The sheets or cross sections beside which you had drawn them stand elsewhere now, have another size, or are gone.</translation></message>
    <message><source>51115</source><translation>The formation is too narrow for the slope of the ballast, which isn't drawn %s.</translation></message>
    <message><source>51161</source><translation>The existing rails weren't measured %s: shift and lift of the track may be wrong by decimetres there.</translation></message>
    <message><source>51162</source><translation>The existing rails weren't measured %s, and which track goes on as which isn't clear: shift and lift of the track may be those of the other track there.</translation></message>
    <message><source>51116</source><translation>%s has its usual shape %s: the sections on either side have it each in its own way.</translation></message>
    <message><source>51117</source><translation>These have changed while the drawing was closed, and are drawn again: %s</translation></message>
    <message><source>51147</source><translation>These are not drawn here: %s</translation></message>
    <message><source>51118</source><translation>%s isn't counted %s: no cross section stands there. Add sections.</translation></message>
    <message><source>51166</source><translation>Sills that count as slopes from one cross section to the next: %s. Add a section close below and close above each, with at most 2 m between them.</translation></message>
    <message><source>51178</source><translation>Cross sections that stand on the terrain, though the ground measured beside them lies elsewhere: %s. Survey them too, or delete them.</translation></message>
    <message><source>51119</source><translation>Additional lane</translation></message>
    <message><source>51193</source><translation>What is bound to the line &quot;%s&quot;</translation></message>
    <message><source>51170</source><translation>Cross sections that keep their own ground: %s. Where another state counts now, delete their surveyed or typed points under "Ground points..." in the list of cross sections, and tick "From the terrain model" there.</translation></message>
    <message><source>51207</source><translation>Surveyed cross sections that have lost points too: %s. Those with none left take the terrain's ground. Import their new profiles under the same names, up to a metre away, and what was built on them stays.</translation></message>
    <message><source>51188</source><translation>Longitudinal profiles that keep ground of their own: %s. Where another state counts now, press "Clear" under "Terrain line...".</translation></message>
    <message><source>51171</source><translation>The terrain also keeps their points. Delete "Imported points" too where it is surveyed anew.</translation></message>
    <message><source>51121</source><translation>%s isn't built %s: another drain or ditch runs on its side, and the last one counts.</translation></message>
    <message><source>51145</source><translation>%s isn't built %s: it lies over the road's shoulder there, the slope beside it was changed by hand, or that slope doesn't reach the ground.</translation></message>
    <message><source>51148</source><translation>%s lies higher than the formation %s, which can't drain into it, and a drain's trench counts too much. Give it a lower grade line.</translation></message>
    <message><source>51179</source><translation>%s isn't dug %s: its bottom lies over the ground there, and the water runs down the slope. Give it a lower grade line, or let it end before that.</translation></message>
    <message><source>51160</source><translation>%s rises against the water %s, since it follows the formation. Give it a grade line of its own under "Drainage...".</translation></message>
    <message><source>51165</source><translation>%s comes and goes %s, though the ground hardly changes: an old ditch or a hollow lies in its way. See whether the ground there is as measured.</translation></message>
    <message><source>51123</source><translation>
The edge of the asphalt still follows the grade line "%s". Delete that under "Additional axes and grade lines..." where the road should have its own fall again.</translation></message>
    <message><source>51124</source><translation>The edge of the asphalt follows the additional axis "%s", which stays in its place. From station %s on the road has moved beside it, and the asphalt is wider or narrower. Where it should keep its width, lay that axis anew.</translation></message>
    <message><source>51125</source><translation>%s: the longitudinal profile has ground points that lie up to %.0lf m beside the axis. Where they were measured along its former course, remove them in &quot;Terrain line...&quot;.</translation></message>
    <message><source>51152</source><translation>The edge of the asphalt follows the additional grade line "%s", which keeps its heights. From station %s on the road lies higher or lower beside it than before. Where the edge should go along, lay that grade line anew.</translation></message>
    <message><source>51192</source><translation>The edge of the asphalt follows the additional grade line "%s", which keeps its heights. From station %s on the edge lies farther out or in than before, and the asphalt has another cross-fall. Where the cross-fall should stay as it was, lay that grade line anew.</translation></message>
    <message><source>51260</source><translation>At station %s the edge of the asphalt steps by %.2lf m: an end of its additional grade line "%s" lies there, and doesn't fit the road's cross-fall. Lay that grade line anew.</translation></message>
    <message><source>51153</source><translation>The edge of the asphalt follows the additional axis "%s", which stays in its place, though the road has other widths now. Where the edge should go along, lay that axis anew.</translation></message>
    <message><source>51154</source><translation>The edge of the asphalt no longer follows "%s": with another number of carriageways it is another line. Bind that to it anew.</translation></message>
    <message><source>51157</source><translation>The constants that were typed under "%s" have no effect now: slopes, layers, stretches and all else come from "%s". Type there what is to stay.</translation></message>
    <message><source>51150</source><translation>Where "%s" doesn't run it still follows "%s", to which it was bound before.</translation></message>
    <message><source>51151</source><translation>%s: At station %s the line that follows "%s" jumps by %.2lf m to "%s", to which it was bound before. Let the two meet there, or delete "%s" under "Additional axes and grade lines..." if "%s" stands for it.</translation></message>
    <message><source>51155</source><translation>Its height follows the grade line "%s", also where it lies farther out now. Lay that grade line anew where the carriageway should keep its fall.</translation></message>
    <message><source>51180</source><translation>All of the carriageway tilts to the grade line "%s", though an exit lane or a lay-by lies beside it. Where only that should tilt, bind the edge to a line that begins and ends with it, and then to the grade line again.</translation></message>
    <message><source>51183</source><translation>Only the exit lane or lay-by tilts to the grade line "%s", which is longer than that. Where all of the carriageway should tilt, bind the edge to the line of the lane again.</translation></message>
    <message><source>51181</source><translation>The grade line "%s" ends at station %s, but the edge goes on from there: its height may jump. Lead the grade line on as well.</translation></message>
    <message><source>51186</source><translation>%s: The line "%s" begins at station %s, but the cross sections now begin before that. What is bound to it has its usual place there, and may jump: lead the line on as well.</translation></message>
    <message><source>51187</source><translation>%s: The line "%s" ends at station %s, but the cross sections now go on from there. What is bound to it has its usual place there, and may jump: lead the line on as well.</translation></message>
    <message><source>51156</source><translation>It runs as "%s" of "%s" lies now, and doesn't move with that. To follow another line, pick that where nothing covers it.</translation></message>
    <message><source>51199</source><translation>%s: &quot;%s&quot; gets wider, since only it follows &quot;%s&quot;. To move the carriageway, bind the edge of the asphalt to that line too. To keep the width, delete that line under &quot;Additional axes and grade lines...&quot;.</translation></message>
    <message><source>51146</source><translation>The additional grade line "%s" makes the asphalt steeper than 10 %% %s: the edge that follows it doesn't fit the road's heights. Lay that line anew there, or, where the road has two carriageways, bind the other edge of this one too.</translation></message>
    <message><source>51262</source><translation>Only the exit lane or lay-by tilts to the additional grade line "%s", which is longer than that, and the asphalt is steeper than 10 %% %s. Where all of the carriageway should tilt to it, bind its edge to the line of the lane again.</translation></message>
    <message><source>51158</source><translation>%s has no width %s: the line that it follows leaves no room behind the kerb there. Make the lane beside it narrower, or lay that line farther out.</translation></message>
    <message><source>51194</source><translation>The additional lane of %s m is narrower %s: it is measured from the road's own edge, and the edge beside it follows a line that lies farther out. It has %s m left beside that line. If this is too little, make it wider by what is missing.</translation></message>
    <message><source>51215</source><translation>The edge of the asphalt leaves its additional grade line "%s" %s: the outer edge of the additional lane follows that in its place. Where the lane should lie beside the edge, bind the edge to that grade line again, and pick it where it has no lane.</translation></message>
    <message><source>51198</source><translation>%s isn't there to follow its line %s: the road changes between cut and fill, and a shoulder lies in place of the berm, or a berm in place of the shoulder. Bind that to the line too.</translation></message>
    <message><source>51195</source><translation>%s isn't as thick %s as elsewhere: %s. Draw it anew where it is wrong.</translation></message>
    <message><source>51245</source><translation>%s isn't as wide %s as where it was drawn: %s. Draw it anew there, or delete it.</translation></message>
    <message><source>51196</source><translation>%s has a gap to its neighbour %s, or overlaps it, unlike elsewhere: %s. Draw it anew where it is wrong.</translation></message>
    <message><source>51197</source><translation>%.3lf m in place of %.3lf m</translation></message>
    <message><source>51240</source><translation>%s has a gap %s to its neighbour %s, which it touched before. Let it follow that, or draw it anew there.</translation></message>
    <message><source>51241</source><translation>%s reaches %s into its neighbour %s, beside which it lay before. Move it out of that, or draw it anew there.</translation></message>
    <message><source>51249</source><translation>%s lies %s mostly out of %s, in which it lay before. Let it follow that, or draw it anew there.</translation></message>
    <message><source>51242</source><translation>The foot of %s hangs over the ground %s, and was in it before. Draw it deeper there.</translation></message>
    <message><source>51261</source><translation>%s no longer holds the step between the two carriageways %s: it ends over the lower one, or under the upper one, or stands beside the step. Draw it anew there.</translation></message>
    <message><source>51243</source><translation>%s lay beside the slope, which now reaches over it %s. Draw it anew farther out, or delete it there.</translation></message>
    <message><source>51244</source><translation>%s has moved with the ground, which was surveyed anew %s. If it shows the former ground, or rock, draw it there as it was.</translation></message>
    <message><source>51163</source><translation>%s isn't always as high over the road or the rail beside it %s: %s. Draw it anew where it is wrong.</translation></message>
    <message><source>51164</source><translation>%+.2lf m in places, %+.2lf m elsewhere</translation></message>
    <message><source>51140</source><translation>%s counts too little %s: its outline crosses itself. Give it other points there.</translation></message>
    <message><source>51141</source><translation>%s counts twice %s: two areas of that name lie on each other there. Delete one of them, or give it other points.</translation></message>
    <message><source>51190</source><translation>
The axis runs the other way now. What stood on the left of it stands on the right, in the same place.</translation></message>
    <message><source>51191</source><translation>
This doesn't hold for what you made in single cross sections: look through those.</translation></message>
    <message><source>51130</source><translation>The cross-fall typed from %s to %s has no effect: there is no straight left at its place. It counts again when there is one.</translation></message>
    <message><source>51219</source><translation>The cross-fall typed from %s to %s counts only from %s to %s: a curve has reached the rest, where the road turns to that curve's own. If the typed one should hold there too, type it anew.</translation></message>
    <message><source>51176</source><translation>The cross-fall typed from %s (%.2lf %%) to %s (%.2lf %%) lies beyond the road's new end at %s, wholly or partly. Check the cross-fall at that end, and type it anew if it isn't right. What lies beyond counts again when the road reaches it.</translation></message>
    <message><source>51217</source><translation>The cross-fall that was typed up to an end of the road (%.2lf %%) goes on to the new one at %s. If the road should have its own cross-fall there, type that.</translation></message>
    <message><source>51177</source><translation>The cross-fall typed from %s (%.2lf %%) to %s (%.2lf %%), as the stations count now, lies before the road's new start at %s, wholly or partly. Check the cross-fall at the start, and type it anew if it isn't right. What lies before it counts again when the road reaches it.</translation></message>
    <message><source>51175</source><translation>In the grade line there is too little room: %s Type a smaller radius there, or the levels differ from those that were typed.</translation></message>
    <message><source>51131</source><translation>Signs and painted marks that lie beside the road: %d, the first at %s. They keep their places when the axis is moved.</translation></message>
    <message><source>51142</source><translation>Posts that stand in a lane: %d, the first at %s. They keep their places when the axis is moved.</translation></message>
    <message><source>51189</source><translation>Painted marks that now lie on the other side of the axis: %d, the first at %s. They keep their places when the axis is moved.</translation></message>
    <message><source>51132</source><translation>T%d is gone, and with it what was typed for it: %s. A curve that is laid in its place gets it again, as long as the workspace is open.</translation></message>
    <message><source>51133</source><translation>T%d has what was typed for the curve that was there before: %s.</translation></message>
    <message><source>51134</source><translation>widening %.2lf m inside and %.2lf m outside</translation></message>
    <message><source>51135</source><translation>cross-fall %.1lf %%, %.1lf %% after the curve</translation></message>
    <message><source>51136</source><translation>cant %.0lf mm</translation></message>
    <message><source>51137</source><translation>T%d is gone, and with it what was typed for it: %s.</translation></message>
    <message><source>51138</source><translation>Nearly straight curves in which the cross-fall turns over and back within a few metres: %d, the first is T%d at %s, where an edge of the road jumps by %.2lf m. Give them a larger radius, or type the cross-fall of the straights for them.</translation></message>
    <message><source>51139</source><translation>Curves that fall outwards, because a cross-fall was typed from station to station there: %d, the first is T%d at %s with %.1lf %%. Edit the cross-falls there if the curve should have its own.</translation></message>
    <message><source>51216</source><translation>Curves that begin or end with the road, while a part of their superelevation run lies beyond it: %d, the first is T%d at %s, where an edge of the road lies %.2lf m higher or lower than in the curve. If the road goes on in the curve there, choose &quot;Next to the arc&quot; for that run in the curve's sheet, page &quot;Cross-fall&quot;.</translation></message>
    <message><source>51144</source><translation>Curves where the cross-fall changes at a single station, as there is no transition: %d, the first is T%d at %s, where an edge of the road jumps by %.2lf m. Give them transitions, or type lengths for the superelevation runs in the curve's sheet, page &quot;Cross-fall&quot;.</translation></message>
    <message><source>51218</source><translation>From %s, where the typed cross-fall of %.2lf %% ends, to %s the road turns back to its own: an edge rises or sinks there by %.2lf m. If the typed one should hold up to %s, delete that stretch and type it anew as far as there; else leave the road more room to turn.</translation></message>
</context>
</TS>
