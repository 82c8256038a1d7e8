<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>Meni</name>
    <message>
        <source>Projekt</source>
        <translation>Project</translation>
    </message>
    <message>
        <source>Površina</source>
        <translation>Surface</translation>
    </message>
    <message>
        <source>Skupina točk</source>
        <translation>Point group</translation>
    </message>
    <message>
        <source>Skupina črt</source>
        <translation>Line group</translation>
    </message>
    <message>
        <source>Površina TIN</source>
        <translation>TIN surface</translation>
    </message>
    <message>
        <source>Civilna površina</source>
        <translation>Civil surface</translation>
    </message>
    <message>
        <source>Nova površina…</source>
        <translation>New surface…</translation>
    </message>
    <message>
        <source>Uvozi 3D prelomnice</source>
        <translation>Import 3D break lines</translation>
    </message>
    <message>
        <source>Nov projekt</source>
        <translation>New project</translation>
    </message>
    <message>
        <source>Odpri projekt…</source>
        <translation>Open project…</translation>
    </message>
    <message>
        <source>Shrani projekt</source>
        <translation>Save project</translation>
    </message>
    <message>
        <source>Shrani projekt kot…</source>
        <translation>Save project as…</translation>
    </message>
    <message>
        <source>Osveži</source>
        <translation>Refresh</translation>
    </message>
    <message>
        <source>Uvozi iz datoteke…</source>
        <translation>Import from a file…</translation>
    </message>
    <message>
        <source>Uvozi iz blokov</source>
        <translation>Import from blocks</translation>
    </message>
    <message>
        <source>Uvozi iz risbe</source>
        <translation>Import from the drawing</translation>
    </message>
    <message>
        <source>Izvozi v datoteko…</source>
        <translation>Export to a file…</translation>
    </message>
    <message>
        <source>Dodaj točke</source>
        <translation>Add points</translation>
    </message>
    <message>
        <source>Popravi točko</source>
        <translation>Change a point</translation>
    </message>
    <message>
        <source>Izbriši točke</source>
        <translation>Delete points</translation>
    </message>
    <message>
        <source>Določi prelomnice</source>
        <translation>Choose break lines</translation>
    </message>
    <message>
        <source>Nariši točke in črte</source>
        <translation>Draw points and lines</translation>
    </message>
    <message>
        <source>Pobriši narisane točke in črte</source>
        <translation>Erase drawn points and lines</translation>
    </message>
    <message>
        <source>Nariši trikotnike</source>
        <translation>Draw triangles</translation>
    </message>
    <message>
        <source>Pobriši narisane trikotnike</source>
        <translation>Erase drawn triangles</translation>
    </message>
    <message>
        <source>Višina v točki</source>
        <translation>Height at a point</translation>
    </message>
    <message>
        <source>Nastavitve izrisa…</source>
        <translation>Drawing settings…</translation>
    </message>
    <message>
        <source>Kopiraj kot TIN</source>
        <translation>Copy as a TIN</translation>
    </message>
    <message>
        <source>Izbriši površino…</source>
        <translation>Delete the surface…</translation>
    </message>
    <message>
        <source>Nariši točke</source>
        <translation>Draw points</translation>
    </message>
    <message>
        <source>Pobriši narisane točke</source>
        <translation>Erase drawn points</translation>
    </message>
    <message>
        <source>Izbriši točke skupine</source>
        <translation>Delete the group's points</translation>
    </message>
    <message>
        <source>Nariši črte</source>
        <translation>Draw lines</translation>
    </message>
    <message>
        <source>Pobriši narisane črte</source>
        <translation>Erase drawn lines</translation>
    </message>
    <message>
        <source>Izbriši skupino</source>
        <translation>Delete the group</translation>
    </message>
    <message>
        <source>Nariši točke območja</source>
        <translation>Draw the points of an area</translation>
    </message>
    <message>
        <source>Nariši trikotnike območja</source>
        <translation>Draw the triangles of an area</translation>
    </message>
    <message>
        <source>Nariši obris</source>
        <translation>Draw the outline</translation>
    </message>
    <message>
        <source>Pobriši izris</source>
        <translation>Erase what is drawn</translation>
    </message>
    <message>
        <source>Izbriši točke v območjih</source>
        <translation>Delete the points in areas</translation>
    </message>
    <message>
        <source>Odstrani površino</source>
        <translation>Remove the surface</translation>
    </message>
</context>
<context>
    <name>NastavitveTock</name>
    <message>
        <source>Izris točk terena</source>
        <translation>Drawing of terrain points</translation>
    </message>
    <message>
        <source>&amp;Blok:</source>
        <translation>&amp;Block:</translation>
    </message>
    <message>
        <source>&amp;Datoteka bloka:</source>
        <translation>Block &amp;file:</translation>
    </message>
    <message>
        <source>Prebrska&amp;j…</source>
        <translation>Bro&amp;wse…</translation>
    </message>
    <message>
        <source>&amp;Sloj:</source>
        <translation>&amp;Layer:</translation>
    </message>
    <message>
        <source>Ba&amp;rva:</source>
        <translation>&amp;Colour:</translation>
    </message>
    <message>
        <source>&amp;Izberi…</source>
        <translation>C&amp;hoose…</translation>
    </message>
    <message>
        <source>Atribut z &amp;višino:</source>
        <translation>Attribute with the h&amp;eight:</translation>
    </message>
    <message>
        <source>Atribut z &amp;oznako:</source>
        <translation>Attribute with the &amp;name:</translation>
    </message>
    <message>
        <source>Atribut z o&amp;pisom:</source>
        <translation>Attribute with the &amp;description:</translation>
    </message>
    <message>
        <source>V redu</source>
        <translation>OK</translation>
    </message>
    <message>
        <source>Prekliči</source>
        <translation>Cancel</translation>
    </message>
</context>
<context>
    <name>Povrsina</name>
    <message>
        <source>Površina</source>
        <translation>Surface</translation>
    </message>
    <message>
        <source>Vrsta</source>
        <translation>Kind</translation>
    </message>
    <message>
        <source>&amp;Površina iz skupin točk in črt</source>
        <translation>Surface from &amp;point and line groups</translation>
    </message>
    <message>
        <source>Točke in črte ostanejo v skupinah, kjer jih urejate posamič. Teren za ceste, železnice in vodotoke.</source>
        <translation>Points and lines stay in groups, where you can change each of them. The ground for roads, railways and rivers.</translation>
    </message>
    <message>
        <source>Površina iz &amp;civilne izdaje</source>
        <translation>Surface from the &amp;civil edition</translation>
    </message>
    <message>
        <source>Višine daje površina, ki je narejena v civilni izdaji gostitelja.</source>
        <translation>The heights come from a surface made in the host's civil-engineering edition.</translation>
    </message>
    <message>
        <source>Samostojna površina &amp;TIN</source>
        <translation>Stand-alone &amp;TIN surface</translation>
    </message>
    <message>
        <source>Ena sama mreža trikotnikov, tudi za milijone točk.</source>
        <translation>One mesh of triangles, for millions of points too.</translation>
    </message>
    <message>
        <source>&amp;Ime:</source>
        <translation>&amp;Name:</translation>
    </message>
    <message>
        <source>Ci&amp;vilna površina:</source>
        <translation>Ci&amp;vil surface:</translation>
    </message>
    <message>
        <source>V redu</source>
        <translation>OK</translation>
    </message>
    <message>
        <source>Prekliči</source>
        <translation>Cancel</translation>
    </message>
</context>
</TS>
