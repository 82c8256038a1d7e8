<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>32931</source><translation>Ime</translation></message>
    <message><source>32932</source><translation>Številka</translation></message>
    <message><source>32933</source><translation>X</translation></message>
    <message><source>32934</source><translation>Y</translation></message>
    <message><source>32935</source><translation>Stacionaža</translation></message>
    <message><source>32936</source><translation>Višina terena</translation></message>
    <message><source>32937</source><translation>Višina 1</translation></message>
    <message><source>32938</source><translation>Višina 2</translation></message>
    <message><source>32939</source><translation>Višina 3</translation></message>
    <message><source>32940</source><translation>Višina 4</translation></message>
    <message><source>32941</source><translation>Vrednost A1</translation></message>
    <message><source>32942</source><translation>Vrednost A2</translation></message>
    <message><source>32943</source><translation>Vrednost A3</translation></message>
    <message><source>32944</source><translation>Vrednost A4</translation></message>
    <message><source>32945</source><translation>Vrednost B1</translation></message>
    <message><source>32946</source><translation>Vrednost B2</translation></message>
    <message><source>32947</source><translation>Vrednost B3</translation></message>
    <message><source>32948</source><translation>Vrednost B4</translation></message>
    <message><source>32949</source><translation>Vrednost C1</translation></message>
    <message><source>32950</source><translation>Vrednost C2</translation></message>
    <message><source>32951</source><translation>Vrednost C3</translation></message>
    <message><source>32952</source><translation>Vrednost C4</translation></message>
    <message><source>32959</source><translation>Vrednost A5</translation></message>
    <message><source>32960</source><translation>Število 1</translation></message>
    <message><source>32961</source><translation>Besedilo 1</translation></message>
    <message><source>32962</source><translation>Število 2</translation></message>
    <message><source>32963</source><translation>Besedilo 2</translation></message>
    <message><source>32975</source><translation>Kot 1</translation></message>
    <message><source>32976</source><translation>Kot 2</translation></message>
    <message><source>33009</source><translation>Oznaka temena</translation></message>
    <message><source>33010</source><translation>Številka krivine</translation></message>
    <message><source>33011</source><translation>Številka temena</translation></message>
    <message><source>33012</source><translation>Dolžina krivine</translation></message>
    <message><source>33013</source><translation>Dolžina loka</translation></message>
    <message><source>33014</source><translation>Radij</translation></message>
    <message><source>33015</source><translation>Prehodnica L1</translation></message>
    <message><source>33016</source><translation>Prehodnica L2</translation></message>
    <message><source>33017</source><translation>Lomni kot</translation></message>
    <message><source>33018</source><translation>Tangenta T1</translation></message>
    <message><source>33019</source><translation>Tangenta T2</translation></message>
    <message><source>33020</source><translation>Tangenta T1 po X</translation></message>
    <message><source>33021</source><translation>Tangenta T2 po X</translation></message>
    <message><source>33022</source><translation>Bisektrisa</translation></message>
    <message><source>33023</source><translation>Stacionaža temena</translation></message>
    <message><source>33024</source><translation>X temena</translation></message>
    <message><source>33025</source><translation>Y temena</translation></message>
    <message><source>33026</source><translation>Parameter A1</translation></message>
    <message><source>33027</source><translation>Parameter A2</translation></message>
    <message><source>33028</source><translation>Naklon pred temenom</translation></message>
    <message><source>33029</source><translation>Naklon za temenom</translation></message>
    <message><source>33030</source><translation>Kota nivelete</translation></message>
    <message><source>33031</source><translation>Nadvišanje</translation></message>
    <message><source>33038</source><translation>Začetna stacionaža</translation></message>
    <message><source>33039</source><translation>Končna stacionaža</translation></message>
    <message><source>33050</source><translation>Z</translation></message>
    <message><source>33109</source><translation>Opis</translation></message>
    <message><source>33112</source><translation>Razdalja do naslednjega temena</translation></message>
    <message><source>33113</source><translation>Razdalja od prejšnjega temena</translation></message>
    <message><source>33114</source><translation>Premik tira</translation></message>
    <message><source>33115</source><translation>Kota obstoječega GRT</translation></message>
    <message><source>33116</source><translation>Dvig tira</translation></message>
    <message><source>33117</source><translation>Višina droga nad niveleto</translation></message>
    <message><source>33118</source><translation>Odmik droga</translation></message>
    <message><source>33119</source><translation>Levi rob asfalta</translation></message>
    <message><source>33120</source><translation>Desni rob asfalta</translation></message>
    <message><source>33121</source><translation>Tampon v osi</translation></message>
    <message><source>33122</source><translation>Vkop</translation></message>
    <message><source>33123</source><translation>Količina 1</translation></message>
    <message><source>33124</source><translation>Količina 2</translation></message>
    <message><source>33125</source><translation>Nasip</translation></message>
    <message><source>33126</source><translation>Tampon</translation></message>
    <message><source>33127</source><translation>Količina 3</translation></message>
    <message><source>33128</source><translation>Količina 4</translation></message>
    <message><source>33129</source><translation>Količina 5</translation></message>
    <message><source>33142</source><translation>Prečni sklon</translation></message>
    <message><source>50580</source><translation>Niveleta</translation></message>
    <message><source>50581</source><translation>Niveleta nad terenom</translation></message>
    <message><source>50582</source><translation>Odmik od osi</translation></message>
    <message><source>50583</source><translation>Odmik od prejšnje točke</translation></message>
    <message><source>50584</source><translation>Višina nad osjo</translation></message>
    <message><source>50585</source><translation>Višina nad prejšnjo točko</translation></message>
    <message><source>50586</source><translation>Odčitek na nivelirju</translation></message>
    <message><source>50587</source><translation>Referenčni odčitek na nivelirju</translation></message>
</context>
</TS>
