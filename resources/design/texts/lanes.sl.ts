<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>106</source><translation>Vogala 1 ni mogoče zaokrožiti s tem radijem.</translation></message>
    <message><source>107</source><translation>Vogala 2 ni mogoče zaokrožiti s tem radijem.</translation></message>
    <message><source>108</source><translation>Vogala 3 ni mogoče zaokrožiti s tem radijem.</translation></message>
    <message><source>109</source><translation>Vogala 4 ni mogoče zaokrožiti s tem radijem.</translation></message>
    <message><source>110</source><translation>Vogala 1 ni mogoče zaokrožiti s to dolžino tangente.</translation></message>
    <message><source>111</source><translation>Vogala 2 ni mogoče zaokrožiti s to dolžino tangente.</translation></message>
    <message><source>112</source><translation>Vogala 3 ni mogoče zaokrožiti s to dolžino tangente.</translation></message>
    <message><source>113</source><translation>Vogala 4 ni mogoče zaokrožiti s to dolžino tangente.</translation></message>
    <message><source>114</source><translation>Vzdolž pasu ni roba asfalta. Pas potrebuje niveleto in prečne profile.</translation></message>
    <message><source>4131</source><translation>Št.</translation></message>
    <message><source>4132</source><translation>Začetek</translation></message>
    <message><source>4133</source><translation>Konec</translation></message>
    <message><source>4134</source><translation>Širina [m]</translation></message>
    <message><source>4135</source><translation>Pasu tu ni mogoče postaviti: začetek ni na osi ali pa se pas prekriva ali stika z drugim.</translation></message>
</context>
</TS>
