<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>12</source><translation>Bed level</translation></message>
    <message><source>24</source><translation>Water level</translation></message>
    <message><source>125</source><translation>The selected object is not a river regulation.</translation></message>
    <message><source>52700</source><translation>Left Right _ Levi Desni</translation></message>
    <message><source>52701</source><translation>
Bank, seen towards rising stations [Left/Right]: </translation></message>
    <message><source>52702</source><translation>Add Delete _ Dodaj Brisi</translation></message>
    <message><source>52703</source><translation>
Points of the bank [Add/Delete]: </translation></message>
    <message><source>52704</source><translation>Points removed from the bank: %d</translation></message>
    <message><source>52705</source><translation>%s: %d points of the banks keep the heights of a survey that is no longer in the terrain.</translation></message>
    <message><source>52706</source><translation>%s: the banks lose %d points. They run through them again once these are measured anew, under the same names or at the same places.</translation></message>
    <message><source>52710</source><translation>Not in the file, since they lie beyond the ends of the axis: %s</translation></message>
    <message><source>52711</source><translation>No point of the channel is marked for export: the file holds the ground alone.</translation></message>
    <message><source>52712</source><translation>Warning: these sections lack points that are marked for export: %s</translation></message>
    <message><source>52713</source><translation>Warning: these sections have no ground: %s</translation></message>
    <message><source>52714</source><translation>Warning: these sections have no bank positions, since a bank doesn't cross them: %s</translation></message>
    <message><source>52715</source><translation>Warning: the bed falls towards rising stations, but in the file the water flows towards the start of the axis. Lay the axis again, from the river's mouth.</translation></message>
    <message><source>52716</source><translation>Warning: in these sections the channel has corners that aren't marked for export, and that the file passes over: %s</translation></message>
    <message><source>52717</source><translation>Warning: these sections cross others in the plan, so that the hydraulic calculation counts the land there twice: %s</translation></message>
    <message><source>52718</source><translation>Warning: in these sections both banks lie on one side of the channel: %s. If the axis has moved, choose the banks anew.</translation></message>
    <message><source>52719</source><translation>Warning: in these sections a bank stands in the bed or on its dug slope: %s. If the channel is wider now or has moved, choose the banks anew.</translation></message>
    <message><source>52720</source><translation>The file '%s' is damaged at line %d. The water levels stay as they were.</translation></message>
    <message><source>52721</source><translation>The file '%s' has no water level for any cross section of this regulation.%s</translation></message>
    <message><source>52722</source><translation>Water levels were imported into %d of %d cross sections. They show when these are next drawn.</translation></message>
    <message><source>52723</source><translation>These sections have no water level, since the file has none for them: %s</translation></message>
    <message><source>52724</source><translation>The levels are those of the first of the %d floods in the file%s. For another, export that one alone from the hydraulic program.</translation></message>
    <message><source>52725</source><translation>Warning: in the file these sections lie elsewhere, so that their levels may be wrong: %s. If the axis has changed since the export, export and calculate again.</translation></message>
    <message><source>52726</source><translation>Warning: the hydraulic program shortens names, and calls '%s' the same. Make sure that the levels are of this river.</translation></message>
    <message><source>52727</source><translation> It has those of %s, while this one would be %s.</translation></message>
    <message><source>52730</source><translation>The file '%s' can't be written.</translation></message>
    <message><source>52731</source><translation>The file '%s' can't be read.</translation></message>
    <message><source>52732</source><translation>The export to the HEC file is finished.</translation></message>
</context>
</TS>
