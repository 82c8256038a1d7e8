<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl">
<context>
    <name>QPlatformTheme</name>
    <message>
        <source>OK</source>
        <translation>V redu</translation>
    </message>
    <message>
        <source>&amp;No</source>
        <translation>&amp;Ne</translation>
    </message>
    <message>
        <source>&amp;Yes</source>
        <translation>&amp;Da</translation>
    </message>
    <message>
        <source>Help</source>
        <translation>Pomoč</translation>
    </message>
    <message>
        <source>Open</source>
        <translation>Odpri</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Shrani</translation>
    </message>
    <message>
        <source>Abort</source>
        <translation>Prekini</translation>
    </message>
    <message>
        <source>Apply</source>
        <translation>Uporabi</translation>
    </message>
    <message>
        <source>Close</source>
        <translation>Zapri</translation>
    </message>
    <message>
        <source>Reset</source>
        <translation>Ponastavi</translation>
    </message>
    <message>
        <source>Retry</source>
        <translation>Poskusi znova</translation>
    </message>
    <message>
        <source>Restore Defaults</source>
        <translation>Obnovi privzeto</translation>
    </message>
    <message>
        <source>Cancel</source>
        <translation>Prekliči</translation>
    </message>
    <message>
        <source>Ignore</source>
        <translation>Prezri</translation>
    </message>
    <message>
        <source>N&amp;o to All</source>
        <translation>N&amp;e za vse</translation>
    </message>
    <message>
        <source>Save All</source>
        <translation>Shrani vse</translation>
    </message>
    <message>
        <source>Discard</source>
        <translation>Zavrzi</translation>
    </message>
    <message>
        <source>Yes to &amp;All</source>
        <translation>D&amp;a za vse</translation>
    </message>
</context>
<context>
    <name>QFileDialog</name>
    <message>
        <source>Back</source>
        <translation>Nazaj</translation>
    </message>
    <message>
        <source>Open</source>
        <translation>Odpri</translation>
    </message>
    <message>
        <source>&amp;Open</source>
        <translation>&amp;Odpri</translation>
    </message>
    <message>
        <source>&amp;Save</source>
        <translation>&amp;Shrani</translation>
    </message>
    <message>
        <source>Drive</source>
        <translation>Pogon</translation>
    </message>
    <message>
        <source>'%1' is write protected.
Do you want to delete it anyway?</source>
        <translation>»%1« je zaščitena pred pisanjem.
Ali jo želite vseeno izbrisati?</translation>
    </message>
    <message>
        <source>Are you sure you want to delete '%1'?</source>
        <translation>Ali res želite izbrisati »%1«?</translation>
    </message>
    <message>
        <source>List of places and bookmarks</source>
        <translation>Seznam mest in zaznamkov</translation>
    </message>
    <message>
        <source>File &amp;name:</source>
        <translation>&amp;Ime datoteke:</translation>
    </message>
    <message>
        <source>File Folder</source>
        <translation>Mapa</translation>
    </message>
    <message>
        <source>Delete</source>
        <translation>Izbriši</translation>
    </message>
    <message>
        <source>New Folder</source>
        <translation>Nova mapa</translation>
    </message>
    <message>
        <source>Folder</source>
        <translation>Mapa</translation>
    </message>
    <message>
        <source>Parent Directory</source>
        <translation>Nadrejena mapa</translation>
    </message>
    <message>
        <source>&amp;New Folder</source>
        <translation>&amp;Nova mapa</translation>
    </message>
    <message>
        <source>Remove</source>
        <translation>Odstrani</translation>
    </message>
    <message>
        <source>My Computer</source>
        <translation>Računalnik</translation>
    </message>
    <message>
        <source>Look in:</source>
        <translation>Poglej v:</translation>
    </message>
    <message>
        <source>Create a New Folder</source>
        <translation>Ustvari novo mapo</translation>
    </message>
    <message>
        <source>%1 File</source>
        <translation>Datoteka %1</translation>
    </message>
    <message>
        <source>Files of type:</source>
        <translation>Vrsta datotek:</translation>
    </message>
    <message>
        <source>Find Directory</source>
        <translation>Poišči mapo</translation>
    </message>
    <message>
        <source>Show &amp;hidden files</source>
        <translation>Pokaži &amp;skrite datoteke</translation>
    </message>
    <message>
        <source>Save As</source>
        <translation>Shrani kot</translation>
    </message>
    <message>
        <source>%1
Directory not found.
Please verify the correct directory name was given.</source>
        <translation>%1
Mape ni.
Preverite, ali je njeno ime pravilno.</translation>
    </message>
    <message>
        <source>Sidebar</source>
        <translation>Stranska vrstica</translation>
    </message>
    <message>
        <source>List View</source>
        <translation>Seznam</translation>
    </message>
    <message>
        <source>&amp;Choose</source>
        <translation>&amp;Izberi</translation>
    </message>
    <message>
        <source>&amp;Delete</source>
        <translation>I&amp;zbriši</translation>
    </message>
    <message>
        <source>All files (*)</source>
        <translation>Vse datoteke (*)</translation>
    </message>
    <message>
        <source>All Files (*)</source>
        <translation>Vse datoteke (*)</translation>
    </message>
    <message>
        <source>Directories</source>
        <translation>Mape</translation>
    </message>
    <message>
        <source>&amp;Rename</source>
        <translation>&amp;Preimenuj</translation>
    </message>
    <message>
        <source>Could not delete directory.</source>
        <translation>Mape ni bilo mogoče izbrisati.</translation>
    </message>
    <message>
        <source>Directory:</source>
        <translation>Mapa:</translation>
    </message>
    <message>
        <source>Unknown</source>
        <translation>Neznano</translation>
    </message>
    <message>
        <source>%1 already exists.
Do you want to replace it?</source>
        <translation>%1 že obstaja.
Ali jo želite zamenjati?</translation>
    </message>
    <message>
        <source>Forward</source>
        <translation>Naprej</translation>
    </message>
    <message>
        <source>Go forward</source>
        <translation>Pojdi naprej</translation>
    </message>
    <message>
        <source>Go to the parent directory</source>
        <translation>Pojdi v nadrejeno mapo</translation>
    </message>
    <message>
        <source>Recent Places</source>
        <translation>Nedavna mesta</translation>
    </message>
    <message>
        <source>Go back</source>
        <translation>Pojdi nazaj</translation>
    </message>
    <message>
        <source>Change to detail view mode</source>
        <translation>Pokaži podrobnosti</translation>
    </message>
    <message>
        <source>Create New Folder</source>
        <translation>Ustvari novo mapo</translation>
    </message>
    <message>
        <source>Shortcut</source>
        <translation>Bližnjica</translation>
    </message>
    <message>
        <source>Detail View</source>
        <translation>Podrobnosti</translation>
    </message>
    <message>
        <source>%1
File not found.
Please verify the correct file name was given.</source>
        <translation>%1
Datoteke ni.
Preverite, ali je njeno ime pravilno.</translation>
    </message>
    <message>
        <source>Change to list view mode</source>
        <translation>Pokaži kot seznam</translation>
    </message>
</context>
<context>
    <name>QFileSystemModel</name>
    <message>
        <source>Name</source>
        <translation>Ime</translation>
    </message>
    <message>
        <source>Size</source>
        <translation>Velikost</translation>
    </message>
    <message>
        <source>Type</source>
        <translation>Vrsta</translation>
    </message>
    <message>
        <source>Kind</source>
        <translation>Vrsta</translation>
    </message>
    <message>
        <source>Computer</source>
        <translation>Računalnik</translation>
    </message>
    <message>
        <source>My Computer</source>
        <translation>Računalnik</translation>
    </message>
    <message>
        <source>Date Modified</source>
        <translation>Spremenjeno</translation>
    </message>
    <message>
        <source>Invalid filename</source>
        <translation>Neveljavno ime datoteke</translation>
    </message>
</context>
<context>
    <name>QLineEdit</name>
    <message>
        <source>Cu&amp;t</source>
        <translation>I&amp;zreži</translation>
    </message>
    <message>
        <source>&amp;Copy</source>
        <translation>&amp;Kopiraj</translation>
    </message>
    <message>
        <source>&amp;Redo</source>
        <translation>&amp;Uveljavi</translation>
    </message>
    <message>
        <source>&amp;Undo</source>
        <translation>&amp;Razveljavi</translation>
    </message>
    <message>
        <source>&amp;Paste</source>
        <translation>&amp;Prilepi</translation>
    </message>
    <message>
        <source>Delete</source>
        <translation>Izbriši</translation>
    </message>
    <message>
        <source>Select All</source>
        <translation>Izberi vse</translation>
    </message>
</context>
<context>
    <name>QWidgetTextControl</name>
    <message>
        <source>Cu&amp;t</source>
        <translation>I&amp;zreži</translation>
    </message>
    <message>
        <source>&amp;Copy</source>
        <translation>&amp;Kopiraj</translation>
    </message>
    <message>
        <source>&amp;Redo</source>
        <translation>&amp;Uveljavi</translation>
    </message>
    <message>
        <source>&amp;Undo</source>
        <translation>&amp;Razveljavi</translation>
    </message>
    <message>
        <source>&amp;Paste</source>
        <translation>&amp;Prilepi</translation>
    </message>
    <message>
        <source>Delete</source>
        <translation>Izbriši</translation>
    </message>
    <message>
        <source>Select All</source>
        <translation>Izberi vse</translation>
    </message>
    <message>
        <source>Copy &amp;Link Location</source>
        <translation>Kopiraj &amp;povezavo</translation>
    </message>
</context>
<context>
    <name>QDockWidget</name>
    <message>
        <source>Close</source>
        <translation>Zapri</translation>
    </message>
    <message>
        <source>Float</source>
        <translation>Odpni</translation>
    </message>
    <message>
        <source>Undocks and re-attaches the dock widget</source>
        <translation>Odpne ploščo in jo spet pripne</translation>
    </message>
    <message>
        <source>Closes the dock widget</source>
        <translation>Zapre ploščo</translation>
    </message>
</context>
<context>
    <name>MainWindow</name>
    <message>
        <source>&amp;File</source>
        <translation>&amp;Datoteka</translation>
    </message>
    <message>
        <source>&amp;New</source>
        <translation>&amp;Nova</translation>
    </message>
    <message>
        <source>&amp;Open...</source>
        <translation>&amp;Odpri ...</translation>
    </message>
    <message>
        <source>&amp;Save</source>
        <translation>&amp;Shrani</translation>
    </message>
    <message>
        <source>Save &amp;as...</source>
        <translation>Shrani &amp;kot ...</translation>
    </message>
    <message>
        <source>&amp;Quit</source>
        <translation>&amp;Izhod</translation>
    </message>
    <message>
        <source>&amp;Edit</source>
        <translation>&amp;Uredi</translation>
    </message>
    <message>
        <source>&amp;Undo</source>
        <translation>&amp;Razveljavi</translation>
    </message>
    <message>
        <source>&amp;Redo</source>
        <translation>&amp;Uveljavi</translation>
    </message>
    <message>
        <source>New drawing</source>
        <translation>Nova risba</translation>
    </message>
    <message>
        <source>Command line</source>
        <translation>Ukazna vrstica</translation>
    </message>
    <message>
        <source>&amp;View</source>
        <translation>Po&amp;gled</translation>
    </message>
    <message>
        <source>&amp;Whole drawing</source>
        <translation>&amp;Vsa risba</translation>
    </message>
    <message>
        <source>From &amp;above</source>
        <translation>&amp;Tloris</translation>
    </message>
    <message>
        <source>&amp;Oblique</source>
        <translation>&amp;Poševno</translation>
    </message>
    <message>
        <source>Draw &amp;line</source>
        <translation>Nariši &amp;daljico</translation>
    </message>
    <message>
        <source>Draw &amp;polyline</source>
        <translation>Nariši po&amp;lilinijo</translation>
    </message>
    <message>
        <source>&amp;Layers...</source>
        <translation>&amp;Sloji...</translation>
    </message>
    <message>
        <source>List of &amp;commands</source>
        <translation>Seznam &amp;ukazov</translation>
    </message>
</context>
<context>
    <name>ColourDialog</name>
    <message>
        <source>Select Colour</source>
        <translation>Izbira barve</translation>
    </message>
    <message>
        <source>&amp;Colour:</source>
        <translation>&amp;Barva:</translation>
    </message>
    <message>
        <source>By &amp;layer</source>
        <translation>Po &amp;sloju</translation>
    </message>
    <message>
        <source>By &amp;block</source>
        <translation>Po b&amp;loku</translation>
    </message>
</context>
<context>
    <name>WindowDialogs</name>
    <message>
        <source>%1
This file is read-only. Choose another name.</source>
        <translation>%1
Datoteka je samo za branje. Izberite drugo ime.</translation>
    </message>
</context>
<context>
    <name>QAbstractFileIconProvider</name>
    <message>
        <source>File</source>
        <translation>Datoteka</translation>
    </message>
    <message>
        <source>Folder</source>
        <translation>Mapa</translation>
    </message>
    <message>
        <source>File Folder</source>
        <translation>Mapa</translation>
    </message>
    <message>
        <source>%1 File</source>
        <translation>Datoteka %1</translation>
    </message>
    <message>
        <source>Drive</source>
        <translation>Pogon</translation>
    </message>
    <message>
        <source>Shortcut</source>
        <translation>Bližnjica</translation>
    </message>
    <message>
        <source>Unknown</source>
        <translation>Neznano</translation>
    </message>
</context>
<context>
    <name>Form</name>
    <message>
        <source>This value is not valid.</source>
        <translation>Ta vrednost ni veljavna.</translation>
    </message>
</context>
<context>
    <name>Wizard</name>
    <message>
        <source>&lt; &amp;Back</source>
        <translation>&lt; Na&amp;zaj</translation>
    </message>
    <message>
        <source>&amp;Next &gt;</source>
        <translation>&amp;Naprej &gt;</translation>
    </message>
    <message>
        <source>&amp;Finish</source>
        <translation>&amp;Dokončaj</translation>
    </message>
</context>
<context>
    <name>Host</name>
    <message>
        <source>Delete</source>
        <translation>Brisanje</translation>
    </message>
    <message>
        <source>Delete %s? This can't be undone.</source>
        <translation>Želite izbrisati %s? Tega ni mogoče razveljaviti.</translation>
    </message>
    <message>
        <source>Object</source>
        <translation>Objekt</translation>
    </message>
    <message>
        <source>, first corner</source>
        <translation>, prvi vogal</translation>
    </message>
    <message>
        <source>, second corner:</source>
        <translation>, drugi vogal:</translation>
    </message>
    <message>
        <source>Choose an area</source>
        <translation>Izberi območje</translation>
    </message>
    <message>
        <source>Pick an object</source>
        <translation>Izberi objekt</translation>
    </message>
    <message>
        <source>Choose</source>
        <translation>Izberi</translation>
    </message>
    <message>
        <source>
No line is selected.</source>
        <translation>
Ni Izbrana nobena linija</translation>
    </message>
    <message>
        <source>%s failed: %s
</source>
        <translation>Ukaz %s ni uspel: %s
</translation>
    </message>
    <message>
        <source>Unknown command "%s".</source>
        <translation>Neznan ukaz "%s".</translation>
    </message>
    <message>
        <source>
Command: </source>
        <translation>
Ukaz: </translation>
    </message>
    <message>
        <source>the new drawing</source>
        <translation>nova risba</translation>
    </message>
    <message>
        <source>Drawings (%s)|%s|All files (*.*)|*.*||</source>
        <translation>Risbe (%s)|%s|Vse datoteke (*.*)|*.*||</translation>
    </message>
    <message>
        <source>The file has changed since you opened it:
%s
Save over it?</source>
        <translation>Datoteka se je spremenila, odkar ste jo odprli:
%s
Jo prepišem?</translation>
    </message>
    <message>
        <source>Save</source>
        <translation>Shranjevanje</translation>
    </message>
    <message>
        <source>Save the changes to %s?</source>
        <translation>Shranim spremembe risbe (%s)?</translation>
    </message>
    <message>
        <source>
First corner or [Extents]: </source>
        <translation>
Prvi vogal ali vsa risba [Extents]: </translation>
    </message>
    <message>
        <source>
Opposite corner: </source>
        <translation>
Nasprotni vogal: </translation>
    </message>
    <message>
        <source>
Undone: %s.</source>
        <translation>
Razveljavljeno: %s.</translation>
    </message>
    <message>
        <source>
Nothing to undo.</source>
        <translation>
Ni česa razveljaviti.</translation>
    </message>
    <message>
        <source>
Undo stops at %s: it changed data of a plug-in, which the host can't take back.</source>
        <translation>
Razveljavljanje se ustavi (%s): spremenjeni so bili podatki vtičnika, ki jih gostitelj ne more povrniti.</translation>
    </message>
    <message>
        <source>
Stopped. All is as it was.</source>
        <translation>
Ustavljeno. Vse je, kot je bilo.</translation>
    </message>
    <message>
        <source>the last action</source>
        <translation>zadnje dejanje</translation>
    </message>
    <message>
        <source>
Redone: %s.</source>
        <translation>
Znova uveljavljeno: %s.</translation>
    </message>
    <message>
        <source>
Nothing to redo.</source>
        <translation>
Ni česa znova uveljaviti.</translation>
    </message>
    <message>
        <source>Drawing</source>
        <translation>Risba</translation>
    </message>
    <message>
        <source>A point is needed: pick it or type x,y.</source>
        <translation>Potrebna je točka: pokažite jo ali vpišite x,y.</translation>
    </message>
    <message>
        <source>
Second point: </source>
        <translation>
Druga točka: </translation>
    </message>
    <message>
        <source>A distance is needed: type it or pick points.</source>
        <translation>Potrebna je razdalja: vpišite jo ali pokažite točki.</translation>
    </message>
    <message>
        <source>An angle is needed: type degrees or pick points.</source>
        <translation>Potreben je kot: vpišite stopinje ali pokažite točki.</translation>
    </message>
    <message>
        <source>Decimals follow a point: 250.6, not 250,6.</source>
        <translation>Decimalno ločilo je pika: 250.6, ne 250,6.</translation>
    </message>
    <message>
        <source>That is no number that fits here.</source>
        <translation>To ni ustrezno število.</translation>
    </message>
    <message>
        <source>That is no whole number that fits here.</source>
        <translation>To ni ustrezno celo število.</translation>
    </message>
    <message>
        <source>A text is needed.</source>
        <translation>Potrebno je besedilo.</translation>
    </message>
    <message>
        <source>That is none of the choices.</source>
        <translation>To ni nobena od možnosti.</translation>
    </message>
    <message>
        <source>Pick an entity.</source>
        <translation>Izberite element.</translation>
    </message>
    <message>
        <source>Pick entities, or type w, c, all, last, r to remove or a to add. Enter ends.</source>
        <translation>Izberite elemente ali vpišite w, c, all, last, r za odvzemanje ali a za dodajanje. Enter konča.</translation>
    </message>
    <message>
        <source>
First corner: </source>
        <translation>
Prvi vogal: </translation>
    </message>
    <message>
        <source>
%d removed, %d selected</source>
        <translation>
Odvzetih: %d, izbranih: %d</translation>
    </message>
    <message>
        <source>
%d found, %d selected</source>
        <translation>
Najdenih: %d, izbranih: %d</translation>
    </message>
    <message>
        <source>
Select entities: </source>
        <translation>
Izberi elemente: </translation>
    </message>
    <message>
        <source>
Remove entities: </source>
        <translation>
Odvzemi elemente: </translation>
    </message>
    <message>
        <source>there is no such file</source>
        <translation>datoteke ni</translation>
    </message>
    <message>
        <source>its folder is missing, or it is a folder itself</source>
        <translation>njene mape ni ali pa je sama mapa</translation>
    </message>
    <message>
        <source>access is denied</source>
        <translation>dostop je zavrnjen</translation>
    </message>
    <message>
        <source>the disk is full</source>
        <translation>disk je poln</translation>
    </message>
    <message>
        <source>the disk or the network failed</source>
        <translation>napaka diska ali omrežja</translation>
    </message>
    <message>
        <source>The drawing "%s" can't be read: %s.</source>
        <translation>Risbe "%s" ni mogoče prebrati: %s.</translation>
    </message>
    <message>
        <source>The drawing "%s" can't be read: it isn't a DXF file in text form.</source>
        <translation>Risbe "%s" ni mogoče prebrati: ni besedilna datoteka DXF.</translation>
    </message>
    <message>
        <source>The drawing "%s" can't be read: only DXF files are.</source>
        <translation>Risbe "%s" ni mogoče prebrati: program bere samo datoteke DXF.</translation>
    </message>
    <message>
        <source>
Entities on locked layers stay as they are: %d.</source>
        <translation>
Elementi na zaklenjenih slojih ostanejo nespremenjeni: %d.</translation>
    </message>
    <message>
        <source>
What you draw won't be seen: the current layer "%s" is hidden.</source>
        <translation>
Narisano ne bo vidno: trenutni sloj "%s" je skrit.</translation>
    </message>
    <message>
        <source>The drawing "%s" is damaged in line %d: %s</source>
        <translation>Risba "%s" je poškodovana v vrstici %d: %s</translation>
    </message>
    <message>
        <source>The drawing "%s" can't be saved: %s.</source>
        <translation>Risbe "%s" ni mogoče shraniti: %s.</translation>
    </message>
    <message>
        <source>
Degrees above the horizon &lt;%.0f&gt;: </source>
        <translation>
Stopinj nad obzorjem &lt;%.0f&gt;: </translation>
    </message>
    <message>
        <source>An angle from 0 to 90 is needed.</source>
        <translation>Potreben je kot od 0 do 90.</translation>
    </message>
    <message>
        <source>
Look from a bearing in degrees or [Top/SW/SE/NE/NW] &lt;SW&gt;: </source>
        <translation>
Pogled iz smeri (azimut v stopinjah), od zgoraj ali s strani neba [Top/SW/SE/NE/NW] &lt;SW&gt;: </translation>
    </message>
    <message>
        <source>From bearing %.0f°, %.0f° above the horizon. Drag to turn; "view top" shows the plan.</source>
        <translation>Iz smeri %.0f°, %.0f° nad obzorjem. Z vlečenjem pogled zavrtite; "view top" pokaže tloris.</translation>
    </message>
    <message>
        <source>
First point: </source>
        <translation>
Prva točka: </translation>
    </message>
    <message>
        <source>
End of the tangent arc or [Through/Line/Close/Undo]: </source>
        <translation>
Konec tangentnega loka ali skozi točko, daljica, zapri, nazaj [Through/Line/Close/Undo]: </translation>
    </message>
    <message>
        <source>
Next point or [Arc/Close/Undo]: </source>
        <translation>
Naslednja točka ali lok, zapri, nazaj [Arc/Close/Undo]: </translation>
    </message>
    <message>
        <source>
Next point or [Close/Undo]: </source>
        <translation>
Naslednja točka ali zapri, nazaj [Close/Undo]: </translation>
    </message>
    <message>
        <source>
A point on the arc or [Line]: </source>
        <translation>
Točka na loku ali daljica [Line]: </translation>
    </message>
    <message>
        <source>
End of the arc: </source>
        <translation>
Konec loka: </translation>
    </message>
    <message>
        <source>No arc leads there.</source>
        <translation>Tja ne vodi noben lok.</translation>
    </message>
    <message>
        <source>There is nothing to close yet.</source>
        <translation>Ničesar še ni mogoče zapreti.</translation>
    </message>
    <message>
        <source>
Vertex to move: </source>
        <translation>
Oglišče za premik: </translation>
    </message>
    <message>
        <source>No vertex of a line or polyline lies there.</source>
        <translation>Tam ni oglišča daljice ali polilinije.</translation>
    </message>
    <message>
        <source>
New place: </source>
        <translation>
Nova lega: </translation>
    </message>
    <message>
        <source>
To begin, choose from the menus or type a command; "help" lists them all.</source>
        <translation>
Za začetek izberite iz menijev ali vtipkajte ukaz; "help" našteje vse.</translation>
    </message>
    <message>
        <source>
No plug-in is loaded. For one, start with "cadhost --plugin FILE".</source>
        <translation>
Noben vtičnik ni naložen. Naložite ga z zagonom "cadhost --plugin DATOTEKA".</translation>
    </message>
    <message>
        <source>
The blocks hold too much to be shown whole.</source>
        <translation>
Bloki vsebujejo preveč, da bi bili prikazani v celoti.</translation>
    </message>
    <message>
        <source>
Entities that are kept but not shown: %d.</source>
        <translation>
Elementi, ki so ohranjeni, a niso prikazani: %d.</translation>
    </message>
    <message>
        <source>Layers</source>
        <translation>Sloji</translation>
    </message>
    <message>
        <source>Part of a name</source>
        <translation>Del imena</translation>
    </message>
    <message>
        <source>All on</source>
        <translation>Vklopi vse</translation>
    </message>
    <message>
        <source>All off</source>
        <translation>Izklopi vse</translation>
    </message>
    <message>
        <source>
Drawing saved: %s</source>
        <translation>
Risba je shranjena: %s</translation>
    </message>
    <message>
        <source>
The backup "%s" can't be written; saving goes on without it.</source>
        <translation>
Varnostne kopije "%s" ni mogoče zapisati; shranjevanje se nadaljuje brez nje.</translation>
    </message>
    <message>
        <source>Workspaces</source>
        <translation>Delovni prostori</translation>
    </message>
    <message>
        <source>HEC-RAS geometry</source>
        <translation>Geometrija HEC-RAS</translation>
    </message>
    <message>
        <source>HEC-RAS results</source>
        <translation>Rezultati HEC-RAS</translation>
    </message>
    <message>
        <source>Text files</source>
        <translation>Besedilne datoteke</translation>
    </message>
    <message>
        <source>Coordinates</source>
        <translation>Koordinate</translation>
    </message>
    <message>
        <source>Drawings</source>
        <translation>Risbe</translation>
    </message>
    <message>
        <source>Terrain projects</source>
        <translation>Projekti terena</translation>
    </message>
    <message>
        <source>Points</source>
        <translation>Točke</translation>
    </message>
    <message>
        <source>Terrain models</source>
        <translation>Modeli terena</translation>
    </message>
    <message>
        <source>Characteristic profiles</source>
        <translation>Karakteristični profili</translation>
    </message>
    <message>
        <source>All files</source>
        <translation>Vse datoteke</translation>
    </message>
    <message>
        <source>%s and put roads and all other objects on %s (to survey it anew, delete only its groups)</source>
        <translation>%s in postaviti ceste in vse druge objekte na %s (za novo izmero izbrišite le skupine)</translation>
    </message>
    <message>
        <source>Lines that now end at the gap that several points have left: %d</source>
        <translation>Linije, ki se zdaj končajo ob vrzeli, ki jo je pustilo več točk: %d</translation>
    </message>
    <message>
        <source>Copy of %s</source>
        <translation>%s - kopija</translation>
    </message>
    <message>
        <source>
Select the objects whose coordinates are to be copied:</source>
        <translation>
Izberite elemente, katerih koordinate želite kopirati:</translation>
    </message>
    <message>
        <source>Objects copied: %d, with %d points</source>
        <translation>Kopiranih elementov: %d, točk: %d</translation>
    </message>
    <message>
        <source>
The clipboard holds no text.</source>
        <translation>
Na odložišču ni besedila.</translation>
    </message>
    <message>
        <source>
The clipboard holds no coordinates.</source>
        <translation>
Na odložišču ni koordinat.</translation>
    </message>
    <message>
        <source>
The clipboard holds one point: a circle marks it.</source>
        <translation>
Na odložišču je ena točka: označuje jo krog.</translation>
    </message>
    <message>
        <source>
A polyline with %d points is drawn.</source>
        <translation>
Narisana je polilinija s točkami: %d.</translation>
    </message>
    <message>
        <source>That is no colour: type its number or choose it from the list.</source>
        <translation>To ni barva: vpišite njeno številko ali jo izberite s seznama.</translation>
    </message>
    <message>
        <source>
Pick a polyline: </source>
        <translation>
Izberite polilinijo: </translation>
    </message>
    <message>
        <source>
That is no table.</source>
        <translation>
To ni tabela.</translation>
    </message>
    <message>
        <source>Save as</source>
        <translation>Shrani kot</translation>
    </message>
    <message>
        <source>Open</source>
        <translation>Odpri</translation>
    </message>
</context>
</TS>
