<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>32931</source><translation>Name</translation></message>
    <message><source>32932</source><translation>Number</translation></message>
    <message><source>32933</source><translation>X</translation></message>
    <message><source>32934</source><translation>Y</translation></message>
    <message><source>32935</source><translation>Station</translation></message>
    <message><source>32936</source><translation>Ground level</translation></message>
    <message><source>32937</source><translation>Level 1</translation></message>
    <message><source>32938</source><translation>Level 2</translation></message>
    <message><source>32939</source><translation>Level 3</translation></message>
    <message><source>32940</source><translation>Level 4</translation></message>
    <message><source>32941</source><translation>Value A1</translation></message>
    <message><source>32942</source><translation>Value A2</translation></message>
    <message><source>32943</source><translation>Value A3</translation></message>
    <message><source>32944</source><translation>Value A4</translation></message>
    <message><source>32945</source><translation>Value B1</translation></message>
    <message><source>32946</source><translation>Value B2</translation></message>
    <message><source>32947</source><translation>Value B3</translation></message>
    <message><source>32948</source><translation>Value B4</translation></message>
    <message><source>32949</source><translation>Value C1</translation></message>
    <message><source>32950</source><translation>Value C2</translation></message>
    <message><source>32951</source><translation>Value C3</translation></message>
    <message><source>32952</source><translation>Value C4</translation></message>
    <message><source>32959</source><translation>Value A5</translation></message>
    <message><source>32960</source><translation>Number 1</translation></message>
    <message><source>32961</source><translation>Text 1</translation></message>
    <message><source>32962</source><translation>Number 2</translation></message>
    <message><source>32963</source><translation>Text 2</translation></message>
    <message><source>32975</source><translation>Angle 1</translation></message>
    <message><source>32976</source><translation>Angle 2</translation></message>
    <message><source>33009</source><translation>Apex label</translation></message>
    <message><source>33010</source><translation>Curve number</translation></message>
    <message><source>33011</source><translation>Apex number</translation></message>
    <message><source>33012</source><translation>Curve length</translation></message>
    <message><source>33013</source><translation>Arc length</translation></message>
    <message><source>33014</source><translation>Radius</translation></message>
    <message><source>33015</source><translation>Transition L1</translation></message>
    <message><source>33016</source><translation>Transition L2</translation></message>
    <message><source>33017</source><translation>Deflection angle</translation></message>
    <message><source>33018</source><translation>Tangent T1</translation></message>
    <message><source>33019</source><translation>Tangent T2</translation></message>
    <message><source>33020</source><translation>Tangent T1 along X</translation></message>
    <message><source>33021</source><translation>Tangent T2 along X</translation></message>
    <message><source>33022</source><translation>External distance</translation></message>
    <message><source>33023</source><translation>Apex station</translation></message>
    <message><source>33024</source><translation>Apex X</translation></message>
    <message><source>33025</source><translation>Apex Y</translation></message>
    <message><source>33026</source><translation>Parameter A1</translation></message>
    <message><source>33027</source><translation>Parameter A2</translation></message>
    <message><source>33028</source><translation>Grade in</translation></message>
    <message><source>33029</source><translation>Grade out</translation></message>
    <message><source>33030</source><translation>Design level</translation></message>
    <message><source>33031</source><translation>Cant</translation></message>
    <message><source>33038</source><translation>Start station</translation></message>
    <message><source>33039</source><translation>End station</translation></message>
    <message><source>33050</source><translation>Z</translation></message>
    <message><source>33109</source><translation>Description</translation></message>
    <message><source>33112</source><translation>Distance to next apex</translation></message>
    <message><source>33113</source><translation>Distance from previous apex</translation></message>
    <message><source>33114</source><translation>Track shift</translation></message>
    <message><source>33115</source><translation>Existing rail level</translation></message>
    <message><source>33116</source><translation>Track lift</translation></message>
    <message><source>33117</source><translation>Pole above the design level</translation></message>
    <message><source>33118</source><translation>Distance to pole</translation></message>
    <message><source>33119</source><translation>Left asphalt edge</translation></message>
    <message><source>33120</source><translation>Right asphalt edge</translation></message>
    <message><source>33121</source><translation>Base course at axis</translation></message>
    <message><source>33122</source><translation>Cut</translation></message>
    <message><source>33123</source><translation>Quantity 1</translation></message>
    <message><source>33124</source><translation>Quantity 2</translation></message>
    <message><source>33125</source><translation>Fill</translation></message>
    <message><source>33126</source><translation>Base course</translation></message>
    <message><source>33127</source><translation>Quantity 3</translation></message>
    <message><source>33128</source><translation>Quantity 4</translation></message>
    <message><source>33129</source><translation>Quantity 5</translation></message>
    <message><source>33142</source><translation>Cross-fall</translation></message>
    <message><source>50580</source><translation>Design level</translation></message>
    <message><source>50581</source><translation>Design level above ground</translation></message>
    <message><source>50582</source><translation>Offset from axis</translation></message>
    <message><source>50583</source><translation>Offset from previous</translation></message>
    <message><source>50584</source><translation>Height above axis</translation></message>
    <message><source>50585</source><translation>Height above previous</translation></message>
    <message><source>50586</source><translation>Level reading</translation></message>
    <message><source>50587</source><translation>Reference level reading</translation></message>
</context>
</TS>
