<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context><name>Page6101</name>
<message><source>Prečni sklon</source><translation>Cross-fall</translation></message>
<message><source>V krivini</source><translation>In the curve</translation></message>
<message><source>&amp;Samodejno, iz projektne hitrosti in radija</source><translation>&amp;Automatic, from design speed and radius</translation></message>
<message><source>&amp;Ročno</source><translation>By &amp;hand</translation></message>
<message><source>&amp;Prečni sklon, + pada navznoter:</source><translation>&amp;Cross-fall, + falls inwards:</translation></message>
<message><source>S&amp;trešni sklon</source><translation>C&amp;rowned</translation></message>
<message><source>Za krivino</source><translation>After the curve</translation></message>
<message><source>Pr&amp;ečni sklon, + pada v levo:</source><translation>Cro&amp;ss-fall, + falls to the left:</translation></message>
<message><source>Strešni sk&amp;lon</source><translation>Cro&amp;wned</translation></message>
<message><source>Vijačenje</source><translation>Superelevation runs</translation></message>
<message><source>Pred &amp;krivino...</source><translation>Before &amp;the curve...</translation></message>
<message><source>Z&amp;a krivino...</source><translation>Aft&amp;er the curve...</translation></message>
<message><source>&amp;V premi...</source><translation>&amp;On the straight...</translation></message>
</context>
</TS>
