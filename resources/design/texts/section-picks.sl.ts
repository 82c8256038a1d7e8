<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>128</source><translation>Izbranega objekta ni mogoče odpreti.</translation></message>
    <message><source>132</source><translation>Tam ni elementa prečnega profila.</translation></message>
    <message><source>133</source><translation>Izberi prečni profil: </translation></message>
    <message><source>140</source><translation>Dolžina</translation></message>
    <message><source>141</source><translation>Odmik X</translation></message>
    <message><source>142</source><translation>Odmik Y</translation></message>
    <message><source>145</source><translation>Naklon dy:dx (dy navzgor, dx v desno; z minusom navzdol ali v levo)</translation></message>
    <message><source>149</source><translation>Izberi element [Seznam]: </translation></message>
    <message><source>150</source><translation>Seznam _ Seznam</translation></message>
    <message><source>151</source><translation>Izberi označeno točko elementa: </translation></message>
    <message><source>152</source><translation>Tam ni točke elementa.</translation></message>
    <message><source>154</source><translation>Izbrana točka pripada drugemu prečnemu profilu.</translation></message>
    <message><source>196</source><translation>Seznam _ Seznam</translation></message>
    <message><source>197</source><translation>Izberi element in nato po želji njegovo točko [Seznam]: </translation></message>
    <message><source>213</source><translation>Dodan element %s.</translation></message>
    <message><source>234</source><translation>Izberi element z začetno točko [Seznam/Nova točka/Os]: </translation></message>
    <message><source>235</source><translation>Seznam Novatočka Os _ Seznam Novatocka Os</translation></message>
    <message><source>247</source><translation>Dodana površina %s.</translation></message>
    <message><source>248</source><translation>Dodan opis %s.</translation></message>
    <message><source>50000</source><translation>Najprej vnesi točko, iz katere gre naklon.</translation></message>
    <message><source>50001</source><translation>Te točke v tem profilu ni mogoče izračunati.</translation></message>
    <message><source>50002</source><translation>
%s&gt; %s točko z [Undo/Konec/nArisan objekt/naklon in Dolžina/naklon in odmikX/naklon in odmikY/naklon do Terena/naklon do Elementa/Presečišče/točka eLementa/ločeNo xy]: </translation></message>
    <message><source>50003</source><translation>Novi element</translation></message>
    <message><source>50004</source><translation>Element</translation></message>
    <message><source>50005</source><translation>Vnesi naslednjo</translation></message>
    <message><source>50006</source><translation>Vnesi</translation></message>
    <message><source>50007</source><translation>Undo Konec Acad Dolžina odmikX odmikY Teren Element Presečišče točkaeLement ločeNoxy _ Undo Konec Acad Dolzina odmikX odmikY Zemin Element Presecisce tockaeLement loCenxy</translation></message>
    <message><source>50008</source><translation>
Element&gt; Vrini točko z [Konec/nArisan objekt/naklon in Dolžina/naklon in odmikX/naklon in odmikY/naklon do Terena/naklon do Elementa/Presečišče/točka eLementa/ločeNo xy]: </translation></message>
    <message><source>50009</source><translation>Konec Acad Dolžina odmikX odmikY Teren Element Presečišče točkaeLement ločeNoxy _ Konec Acad Dolzina odmikX odmikY Zemin Element Presecisce tockaeLement loCenxy</translation></message>
    <message><source>50010</source><translation>
Element&gt; Točka glede na to, ali Konec za to točko [Konec/naklon in Dolžina/naklon in odmikX/naklon in odmikY/naklon do Terena/naklon do Elementa/Presečišče/ločeNo xy]: </translation></message>
    <message><source>50011</source><translation>Konec Dolžina odmikX odmikY Teren Element Presečišče ločeNoxy _ Konec Dolzina odmikX odmikY Zemin Element Presecisce loCenxy</translation></message>
    <message><source>50012</source><translation>Izberi točko, ki da X</translation></message>
    <message><source>50013</source><translation>X je izbran.</translation></message>
    <message><source>50014</source><translation>Izberi točko, ki da Y</translation></message>
    <message><source>50015</source><translation>Y je izbran.</translation></message>
    <message><source>50016</source><translation>Izberi polilinijo za nov element</translation></message>
    <message><source>50017</source><translation>Izberi narisan objekt</translation></message>
    <message><source>50018</source><translation>Točka elementa je izbrana.</translation></message>
    <message><source>50019</source><translation>Elementa sta iste vrste. Izberi dva različna.</translation></message>
    <message><source>50020</source><translation>
Izbranih točk: %i</translation></message>
    <message><source>50021</source><translation>Izberi točke in pritisni Enter [Element/Končaj/Prekliči]: </translation></message>
    <message><source>50022</source><translation>Element Končaj Prekliči _ Element Koncaj Preklici</translation></message>
    <message><source>50023</source><translation>Izberi element: </translation></message>
    <message><source>50024</source><translation>Izberi točke: %i [Končaj]: </translation></message>
    <message><source>50025</source><translation>Izberi točko ali označeno, da ji odvzameš oznako [Profil/Končaj]: </translation></message>
    <message><source>50026</source><translation>Profil Končaj _ Profil Koncaj</translation></message>
    <message><source>50027</source><translation>Izberi točko ali označeno, da ji odvzameš oznako [Element/Končaj]: </translation></message>
    <message><source>50028</source><translation>Element Končaj _ Element Koncaj</translation></message>
    <message><source>50029</source><translation>Končaj _ Koncaj</translation></message>
    <message><source>50030</source><translation>Izberi objekte in pritisni Enter: </translation></message>
    <message><source>50031</source><translation>kote</translation></message>
    <message><source>50032</source><translation>Vektor	%s	%s	%s</translation></message>
    <message><source>50033</source><translation>Presečišče	%s	%s	%s</translation></message>
    <message><source>50034</source><translation>Presečišče (vektor)	%s-&gt;%s	(%s)-&gt;(%s)</translation></message>
    <message><source>50035</source><translation>Fiksna točka</translation></message>
    <message><source>50036</source><translation>Globalno presečišče</translation></message>
    <message><source>50037</source><translation>Globalna točka</translation></message>
    <message><source>50038</source><translation>Sredina</translation></message>
    <message><source>50039</source><translation>Ločeno X, Y</translation></message>
    <message><source>50040</source><translation>Presečišče dveh elementov</translation></message>
    <message><source>50041</source><translation>Pogojna točka</translation></message>
    <message><source>50042</source><translation>Neznana točka</translation></message>
    <message><source>50043</source><translation>Brezpogojno</translation></message>
    <message><source>50044</source><translation>Element profila</translation></message>
    <message><source>50045</source><translation>Alternativa %ld %s	%s</translation></message>
    <message><source>50046</source><translation>Karakteristični %ld</translation></message>
    <message><source>50047</source><translation>Ali naj se točka izbriše v vseh profilih, ki si jo delijo? Ne jo izbriše samo v tem profilu.</translation></message>
    <message><source>50048</source><translation>Ali naj se izbriše %s? Da izbriše v vseh profilih, ki si to delijo, Ne samo v tem profilu.</translation></message>
    <message><source>50049</source><translation>Izberi elemente in pritisni Enter [Seznam]: </translation></message>
    <message><source>50050</source><translation>Tam ni črte prečnega profila. Na oznakah in površinah ni mogoče graditi.</translation></message>
    <message><source>50051</source><translation>Tam ni ničesar iz tega prečnega profila.</translation></message>
    <message><source>50052</source><translation>Vpiši naklon: višino, dvopičje in dolžino, na primer -1:2.</translation></message>
    <message><source>50053</source><translation>To ni naklon, kakršen je -1:2, zato ostane 1:1.</translation></message>
    <message><source>54160</source><translation>Izbrano pripada projektu, ki ga ni v tem delovnem prostoru. Za delo z njim odprite njegov delovni prostor.</translation></message>
    <message><source>51660</source><translation>če </translation></message>
    <message><source>51661</source><translation>[%s obstaja]</translation></message>
    <message><source>51662</source><translation>[%s manjka]</translation></message>
    <message><source>51663</source><translation>[razdalja %s]</translation></message>
    <message><source>51664</source><translation>[višina %s]</translation></message>
</context>
</TS>
