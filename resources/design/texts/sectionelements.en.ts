<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>129</source><translation>The element is made.</translation></message>
    <message><source>134</source><translation>
Name of the element type: </translation></message>
    <message><source>136</source><translation>There is no cross section there. Pick its marker in the plan, or one of its elements.</translation></message>
    <message><source>138</source><translation>
Layer of the element</translation></message>
    <message><source>143</source><translation>X coordinate</translation></message>
    <message><source>144</source><translation>Y coordinate</translation></message>
    <message><source>146</source><translation>The section has an element of that type already.</translation></message>
    <message><source>153</source><translation>
The target is the section that you are copying from.</translation></message>
    <message><source>171</source><translation>
Name of the area type: </translation></message>
    <message><source>172</source><translation>There is a type of that name, and it is used.</translation></message>
    <message><source>173</source><translation>
Layer of the area</translation></message>
    <message><source>174</source><translation>The area is made.</translation></message>
    <message><source>176</source><translation>
Element %s is deleted.</translation></message>
    <message><source>177</source><translation>
Element %s is not deleted.</translation></message>
    <message><source>199</source><translation>
There is a type %s. Use it [Yes/No]: </translation></message>
    <message><source>203</source><translation>
Pick a cross section or type its name or station: </translation></message>
    <message><source>220</source><translation>List _ Seznam</translation></message>
    <message><source>224</source><translation>Pick an area [List]: </translation></message>
    <message><source>51500</source><translation>
Name of the section: </translation></message>
    <message><source>51501</source><translation>
There is no section %s.</translation></message>
    <message><source>51551</source><translation>
Several sections have the name %s: %d, the first two at %s and %s. Pick the one that you mean in the plan or among the drawn sections, or give it another name.</translation></message>
    <message><source>51502</source><translation>Select sections</translation></message>
    <message><source>51503</source><translation>Pick a section of the axis:</translation></message>
    <message><source>51504</source><translation>
Pick the target section by one of its elements, or [Range of sections/Several sections/All sections of the axis]: </translation></message>
    <message><source>51505</source><translation>Range Several All _ Oddo Razlicne Vse</translation></message>
    <message><source>51506</source><translation>
From section&gt; </translation></message>
    <message><source>51507</source><translation>
To section&gt; </translation></message>
    <message><source>51508</source><translation>The sections must lie on the same axis.</translation></message>
    <message><source>51509</source><translation>
These sections had it in another shape, and now have it as in this one: %s</translation></message>
    <message><source>51510</source><translation>
Change the element in [this and Other sections] &lt;this section&gt;: </translation></message>
    <message><source>51511</source><translation>Other _ Drugih</translation></message>
    <message><source>51512</source><translation>No section was chosen: the element is changed in this one alone.</translation></message>
    <message><source>51513</source><translation>The element is changed.</translation></message>
    <message><source>51514</source><translation>
%s is measured between the lines of the section and has no points of its own. Change the lines that bound it.</translation></message>
    <message><source>51515</source><translation>
%s follows the ground or an axis, and has no points to edit.</translation></message>
    <message><source>51516</source><translation>
%s is laid anew under the asphalt at each calculation. Change it through the cross-section constants.</translation></message>
    <message><source>51517</source><translation>
%s can't be calculated, and isn't drawn, in: %s</translation></message>
    <message><source>51518</source><translation>
Sections without this element, which stay as they are: %d</translation></message>
    <message><source>51519</source><translation>The calculation builds this element for each section apart, so the change holds in this section only.</translation></message>
    <message><source>51520</source><translation>
Elements of a section [New element/Edit/Delete/delete in Several sections/Restore a deleted one/List of elements]: </translation></message>
    <message><source>51521</source><translation>New Edit Delete Several Restore List _ Novi Popravi Brisi Razlicne Vrni Seznam</translation></message>
    <message><source>51522</source><translation>Yes No _ Da Ne</translation></message>
    <message><source>51523</source><translation>Choose the first point.</translation></message>
    <message><source>51524</source><translation>That of the calculation or of a characteristic profile stands in its place again.</translation></message>
    <message><source>51525</source><translation>A layer can't have that name.</translation></message>
    <message><source>51526</source><translation>The command RuViPrPrAddElem, Restore, brings it back.</translation></message>
    <message><source>51527</source><translation>No element of the calculation or of a characteristic profile has been deleted from this section.</translation></message>
    <message><source>51528</source><translation>
Deleted are: %s. Name of the element to bring back &lt;all&gt;: </translation></message>
    <message><source>51529</source><translation>
Element %s is in the section again.</translation></message>
    <message><source>51530</source><translation>Editing&gt; Pick a point [Delete/Append/Insert/List]: </translation></message>
    <message><source>51531</source><translation>Delete Append Insert List _ Brisi Dodaj Vrini Seznam</translation></message>
    <message><source>51532</source><translation>Deleting&gt; Pick a point [Edit/Append/Insert/List]: </translation></message>
    <message><source>51533</source><translation>Edit Append Insert List _ Popravi Dodaj Vrini Seznam</translation></message>
    <message><source>51534</source><translation>Inserting&gt; Pick the point to insert before [Edit/Append/Delete]: </translation></message>
    <message><source>51535</source><translation>Edit Append Delete _ Popravi Dodaj Brisi</translation></message>
    <message><source>51536</source><translation>
New place of the point: </translation></message>
    <message><source>51537</source><translation>A point of this kind can't be edited. Turn it into a fixed or a vector point.</translation></message>
    <message><source>51538</source><translation>An area or a length has that name. Give the element another.</translation></message>
    <message><source>51539</source><translation>
Element %s is of the calculation or of a characteristic profile. The command RuViPrPrAddElem, Delete, takes it out of this section.</translation></message>
    <message><source>51540</source><translation>
Element &gt; [Extend/Trim/Delete/List]: </translation></message>
    <message><source>51541</source><translation>Extend Trim Delete List _ Extend Trim Brisi Seznam</translation></message>
    <message><source>51542</source><translation>Pick the elements to extend to...</translation></message>
    <message><source>51543</source><translation>Pick the element near the end to be extended...</translation></message>
    <message><source>51544</source><translation>Pick the elements to trim at...</translation></message>
    <message><source>51545</source><translation>Pick the element near the end to be cut off...</translation></message>
    <message><source>51546</source><translation>Pick the element.</translation></message>
    <message><source>51547</source><translation>
%i. %s %s</translation></message>
    <message><source>51548</source><translation>
%i. %s %s</translation></message>
    <message><source>51549</source><translation>
Number of the one to delete: </translation></message>
    <message><source>51550</source><translation>The element is neither extended nor trimmed.</translation></message>
    <message><source>51552</source><translation>%s from %d sections</translation></message>
    <message><source>51553</source><translation>%s and what is built on it (%s)</translation></message>
    <message><source>51555</source><translation>No section was chosen.</translation></message>
    <message><source>51556</source><translation>The objects are copied.</translation></message>
    <message><source>51557</source><translation>
%s comes from the calculation, and isn't copied.</translation></message>
    <message><source>51558</source><translation>
%s belongs to the characteristic profile %s, which is copied as a whole.</translation></message>
    <message><source>51560</source><translation>
Areas of a section [New area/Edit/Delete/List of areas]: </translation></message>
    <message><source>51561</source><translation>New Edit Delete List _ Nova Popravi Brisi Seznam</translation></message>
    <message><source>51562</source><translation>Deleting&gt; Pick a point [Append/Insert/List]: </translation></message>
    <message><source>51563</source><translation>Append Insert List _ Dodaj Vrini Seznam</translation></message>
    <message><source>51564</source><translation>Inserting&gt; Pick the point to insert before [Append/Delete]: </translation></message>
    <message><source>51565</source><translation>Append Delete _ Dodaj Brisi</translation></message>
    <message><source>51566</source><translation>No area is made: it needs at least two points.</translation></message>
    <message><source>51567</source><translation>The area has its points.</translation></message>
    <message><source>51568</source><translation>
Close the area along the ground [Yes/No]: </translation></message>
    <message><source>51569</source><translation>The area can't be closed along the ground: its first and last point must lie on it.</translation></message>
    <message><source>51570</source><translation>That point doesn't belong to the area.</translation></message>
    <message><source>51571</source><translation>
Area %s is deleted.</translation></message>
    <message><source>51572</source><translation>There is no area of a cross section there.</translation></message>
    <message><source>51573</source><translation>Areas aren't drawn. Switch them on with "Draw the areas": in the settings of the object, page "Cross sections", or for a railway in "Cross-section settings...".</translation></message>
    <message><source>51574</source><translation>A line has that name. Give the area another, so that it is counted.</translation></message>
    <message><source>51575</source><translation>
%s: the %d areas of that name in this section add up.</translation></message>
    <message><source>51576</source><translation>The outline crosses itself, so the area counts too little. Delete it, and pick its points in order.</translation></message>
    <message><source>51577</source><translation>No area is made: unless the ground closes it, it needs at least three points.</translation></message>
    <message><source>51580</source><translation>
Pick the polyline:</translation></message>
    <message><source>51581</source><translation>
Pick the element: </translation></message>
    <message><source>51582</source><translation>There is no polyline there.</translation></message>
    <message><source>51583</source><translation>The polyline has fewer vertices than the element has points. Delete the element's spare points first.</translation></message>
    <message><source>51584</source><translation>The polyline must begin or end at a point of the element.</translation></message>
    <message><source>51585</source><translation>
Turn the point into a [Fixed/Vector] one: </translation></message>
    <message><source>51586</source><translation>Fixed Vector _ Fiksna Vektor</translation></message>
    <message><source>51587</source><translation>Choose the point that it shall follow.</translation></message>
    <message><source>51588</source><translation>A point can't follow itself, or a point that depends on it.</translation></message>
    <message><source>51589</source><translation>That point can't be calculated, so it has no place.</translation></message>
    <message><source>51590</source><translation>The point stays where it is: it would lie beyond the opposite end of the line, or right on it. To move it away from there, type the distance without a minus.</translation></message>
    <message><source>51591</source><translation>Only this change is carried, not those before it. To carry the whole element, type one of its values once more, and choose the others.</translation></message>
    <message><source>51592</source><translation>
%s had another shape, and is as the copy now, in: %s</translation></message>
    <message><source>51593</source><translation>
%s was an area of what is replaced, and is gone, in: %s</translation></message>
    <message><source>51594</source><translation>
%s was drawn in these sections, and stays there as it is: %s</translation></message>
    <message><source>51595</source><translation>
%s hangs on the new element, and has moved with it, in: %s</translation></message>
    <message><source>51596</source><translation>
%s was deleted in these sections, and doesn't come back with its line: %s</translation></message>
    <message><source>51597</source><translation>
%s doesn't go along to these sections, where another area has its place: %s</translation></message>
    <message><source>51598</source><translation>
%s doesn't go along to these sections, since they lack one of its lines: %s</translation></message>
    <message><source>51599</source><translation>The point isn't fixed: what several sections share follows the grade line. Fix it in each of them by itself.</translation></message>
    <message><source>51600</source><translation>
%s goes with the ground also where that falls: for a level bottom, draw it there.</translation></message>
    <message><source>51601</source><translation>
%s isn't as deep or as thick where the ground falls otherwise, since it keeps its shape. To change that, draw it where the ground falls, along with that.</translation></message>
    <message><source>51650</source><translation>Extended to</translation></message>
    <message><source>51651</source><translation>Trimmed at</translation></message>
    <message><source>51652</source><translation>
%s stays as it is until it meets one of the elements that you have picked for that.</translation></message>
</context>
</TS>
