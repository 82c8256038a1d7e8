<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>36</source><translation>The file can't be opened.</translation></message>
    <message><source>37</source><translation>Writing the file failed.</translation></message>
    <message><source>38</source><translation>This is not a workspace file.</translation></message>
    <message><source>39</source><translation>Reading the file failed.</translation></message>
    <message><source>40</source><translation>The workspace was not saved.</translation></message>
    <message><source>33191</source><translation>The workspace has been changed. Do you want to save it?</translation></message>
    <message><source>50560</source><translation>The workspace isn't saved. Save it?</translation></message>
    <message><source>50561</source><translation>New workspace</translation></message>
    <message><source>50562</source><translation>Workspace saved: %s</translation></message>
    <message><source>50563</source><translation>The file was written by a newer version of the program.</translation></message>
    <message><source>50564</source><translation>The file is of an old version that can't be read any more.</translation></message>
    <message><source>50565</source><translation>The copy can't be stored on the disk: paste it before you close the program.</translation></message>
    <message><source>50566</source><translation>
Objects that the drawing shows and this workspace doesn't have: %d. The two may not have been saved together.</translation></message>
    <message><source>50567</source><translation>
Surveyed cross sections that came along: %d. They shape no ground between them here: where it should follow them, read their survey again.</translation></message>
    <message><source>50568</source><translation>
Neighbouring tracks that didn't come along: %d. Copy them too, and add them again in the track's settings.</translation></message>
</context>
</TS>
