<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>128</source><translation>The picked entity can't be opened.</translation></message>
    <message><source>132</source><translation>There is no element of a cross section there.</translation></message>
    <message><source>133</source><translation>Pick a cross section: </translation></message>
    <message><source>140</source><translation>Length</translation></message>
    <message><source>141</source><translation>X offset</translation></message>
    <message><source>142</source><translation>Y offset</translation></message>
    <message><source>145</source><translation>Slope dy:dx (dy up, dx to the right; with a minus down or to the left)</translation></message>
    <message><source>149</source><translation>Pick an element [List]: </translation></message>
    <message><source>150</source><translation>List _ Seznam</translation></message>
    <message><source>151</source><translation>Pick a marked point of the element: </translation></message>
    <message><source>152</source><translation>There is no point of an element there.</translation></message>
    <message><source>154</source><translation>The point belongs to another cross section.</translation></message>
    <message><source>196</source><translation>List _ Seznam</translation></message>
    <message><source>197</source><translation>Pick an element and then, if you wish, one of its points [List]: </translation></message>
    <message><source>213</source><translation>Element %s picked.</translation></message>
    <message><source>234</source><translation>Pick the element with the start point [List/New point/Axis]: </translation></message>
    <message><source>235</source><translation>List Newpoint Axis _ Seznam Novatocka Os</translation></message>
    <message><source>247</source><translation>Area %s picked.</translation></message>
    <message><source>248</source><translation>Label %s picked.</translation></message>
    <message><source>50000</source><translation>First give a point from which the slope starts.</translation></message>
    <message><source>50001</source><translation>That point can't be calculated in this section.</translation></message>
    <message><source>50002</source><translation>
%s&gt; %s point [Undo/Done/drawn Object/slope and Length/slope and X/slope and Y/slope to Ground/slope to Element/Intersection/Point of element/Separate xy]: </translation></message>
    <message><source>50003</source><translation>New element</translation></message>
    <message><source>50004</source><translation>Element</translation></message>
    <message><source>50005</source><translation>Next</translation></message>
    <message><source>50006</source><translation>First</translation></message>
    <message><source>50007</source><translation>Undo Done Object Length X Y Ground Element Intersection Point Separate _ Undo Konec Acad Dolzina odmikX odmikY Zemin Element Presecisce tockaeLement loCenxy</translation></message>
    <message><source>50008</source><translation>
Element&gt; Insert a point [Done/drawn Object/slope and Length/slope and X/slope and Y/slope to Ground/slope to Element/Intersection/Point of element/Separate xy]: </translation></message>
    <message><source>50009</source><translation>Done Object Length X Y Ground Element Intersection Point Separate _ Konec Acad Dolzina odmikX odmikY Zemin Element Presecisce tockaeLement loCenxy</translation></message>
    <message><source>50010</source><translation>
Element&gt; A point from there, or Done for that point [Done/slope and Length/slope and X/slope and Y/slope to Ground/slope to Element/Intersection/Separate xy]: </translation></message>
    <message><source>50011</source><translation>Done Length X Y Ground Element Intersection Separate _ Konec Dolzina odmikX odmikY Zemin Element Presecisce loCenxy</translation></message>
    <message><source>50012</source><translation>Pick the point that gives X</translation></message>
    <message><source>50013</source><translation>X is chosen.</translation></message>
    <message><source>50014</source><translation>Pick the point that gives Y</translation></message>
    <message><source>50015</source><translation>Y is chosen.</translation></message>
    <message><source>50016</source><translation>Pick a polyline for the new element:</translation></message>
    <message><source>50017</source><translation>Pick a line or polyline:</translation></message>
    <message><source>50018</source><translation>The element's point is chosen.</translation></message>
    <message><source>50019</source><translation>Both elements are of the same type. Pick two different ones.</translation></message>
    <message><source>50020</source><translation>
Points picked: %i</translation></message>
    <message><source>50021</source><translation>Pick points, then press Enter [Element/Finish/Cancel]: </translation></message>
    <message><source>50022</source><translation>Element Finish Cancel _ Element Koncaj Preklici</translation></message>
    <message><source>50023</source><translation>Pick an element: </translation></message>
    <message><source>50024</source><translation>Pick %i points [Finish]: </translation></message>
    <message><source>50025</source><translation>Pick a point, or a marked one to take its mark away [whole Section/Finish]: </translation></message>
    <message><source>50026</source><translation>Section Finish _ Profil Koncaj</translation></message>
    <message><source>50027</source><translation>Pick a point, or a marked one to take its mark away [one Element/Finish]: </translation></message>
    <message><source>50028</source><translation>Element Finish _ Element Koncaj</translation></message>
    <message><source>50029</source><translation>Finish _ Koncaj</translation></message>
    <message><source>50030</source><translation>Pick objects, then press Enter: </translation></message>
    <message><source>50031</source><translation>dimensions</translation></message>
    <message><source>50032</source><translation>Vector	%s	%s	%s</translation></message>
    <message><source>50033</source><translation>Intersection	%s	%s	%s</translation></message>
    <message><source>50034</source><translation>Intersection of rays	%s-&gt;%s	(%s)-&gt;(%s)</translation></message>
    <message><source>50035</source><translation>Fixed point</translation></message>
    <message><source>50036</source><translation>Global intersection</translation></message>
    <message><source>50037</source><translation>Global point</translation></message>
    <message><source>50038</source><translation>Middle</translation></message>
    <message><source>50039</source><translation>Separate X,Y</translation></message>
    <message><source>50040</source><translation>Intersection of two elements</translation></message>
    <message><source>50041</source><translation>Conditional point</translation></message>
    <message><source>50042</source><translation>Unknown point</translation></message>
    <message><source>50043</source><translation>Always</translation></message>
    <message><source>50044</source><translation>Section element</translation></message>
    <message><source>50045</source><translation>Alternative %ld %s	%s</translation></message>
    <message><source>50046</source><translation>Characteristic profile %ld</translation></message>
    <message><source>50047</source><translation>Delete the point in all sections that share it? No deletes it in this section alone.</translation></message>
    <message><source>50048</source><translation>Delete %s? Yes deletes it in all sections that share it, No in this section alone.</translation></message>
    <message><source>50049</source><translation>Pick elements, then press Enter [List]: </translation></message>
    <message><source>50050</source><translation>There is no line of a cross section there. Nothing can be built on labels and areas.</translation></message>
    <message><source>50051</source><translation>There is nothing of this cross section there.</translation></message>
    <message><source>50052</source><translation>A slope is needed: rise, a colon and run, such as -1:2.</translation></message>
    <message><source>50053</source><translation>That is no slope such as -1:2, so it stays 1:1.</translation></message>
    <message><source>54160</source><translation>What you picked belongs to a project that isn't in this workspace. Open its workspace to work on it.</translation></message>
    <message><source>51660</source><translation>when </translation></message>
    <message><source>51661</source><translation>[%s exists]</translation></message>
    <message><source>51662</source><translation>[%s is missing]</translation></message>
    <message><source>51663</source><translation>[distance %s]</translation></message>
    <message><source>51664</source><translation>[height of %s]</translation></message>
</context>
</TS>
