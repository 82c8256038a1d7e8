<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Dialog6102</name>
<message><source>Vijačenje</source><translation>Superelevation run</translation></message>
<message><source>Potek</source><translation>Run</translation></message>
<message><source>&amp;Lastna dolžina namesto prehodnice</source><translation>&amp;A length of its own in place of the transition's</translation></message>
<message><source>&amp;Dolžina:</source><translation>&amp;Length:</translation></message>
<message><source>&amp;Na sredini prehodnice</source><translation>&amp;Centred on the transition</translation></message>
<message><source>&amp;Ob loku</source><translation>&amp;Next to the arc</translation></message>
<message><source>O&amp;b premi</source><translation>Next &amp;to the straight</translation></message>
<message><source>Lom v prehodnici</source><translation>Break in the transition</translation></message>
<message><source>&amp;Zabeleži lom (na sklone ne vpliva)</source><translation>Note a &amp;break (it changes no cross-fall)</translation></message>
<message><source>&amp;Prva vrednost:</source><translation>&amp;First value:</translation></message>
<message><source>Druga &amp;vrednost:</source><translation>&amp;Second value:</translation></message>
</context>
</TS>
