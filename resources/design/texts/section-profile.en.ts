<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>156</source><translation>Height</translation></message>
    <message><source>157</source><translation>Offset from the axis</translation></message>
    <message><source>159</source><translation>This is not a file of a characteristic profile.</translation></message>
    <message><source>3978</source><translation>Station</translation></message>
    <message><source>53300</source><translation>Cross sections that lie beyond the axis now: %d, the first at %s. What you made in them waits there.</translation></message>
    <message><source>53301</source><translation>Cross sections that have moved away from where you changed their ground: %d, the first from %s. They take the ground as it is now.</translation></message>
    <message><source>53302</source><translation>Cross sections without a water level: %d, the first at %s. The water line leaves them out: import the levels again.</translation></message>
    <message><source>53303</source><translation>Cross sections where an end of the bed lies over the ground: %d, the first at %s. The fill under the bed isn't counted there, and a slope with its lining is drawn only where it still meets the bank.</translation></message>
    <message><source>53304</source><translation>Cross sections that have come beyond a stretch from which you had deleted them: %d, the first at %s. The totals now count that stretch too: where it isn't yours, delete the new ones as well.</translation></message>
    <message><source>53305</source><translation>New cross sections beside the end of what you have drawn: %d, the first at %s. The totals count that only halfway to them now: if it reaches farther, copy it to them, or delete them.</translation></message>
    <message><source>53306</source><translation>Ends of what you have drawn whose neighbouring cross section has gone: %d, the first at %s. The totals count on halfway to the next one now: if it ends before that, add a cross section there.</translation></message>
</context>
</TS>
