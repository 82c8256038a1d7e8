<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>106</source><translation>Corner 1 can't be rounded with this radius.</translation></message>
    <message><source>107</source><translation>Corner 2 can't be rounded with this radius.</translation></message>
    <message><source>108</source><translation>Corner 3 can't be rounded with this radius.</translation></message>
    <message><source>109</source><translation>Corner 4 can't be rounded with this radius.</translation></message>
    <message><source>110</source><translation>Corner 1 can't be rounded with this tangent length.</translation></message>
    <message><source>111</source><translation>Corner 2 can't be rounded with this tangent length.</translation></message>
    <message><source>112</source><translation>Corner 3 can't be rounded with this tangent length.</translation></message>
    <message><source>113</source><translation>Corner 4 can't be rounded with this tangent length.</translation></message>
    <message><source>114</source><translation>There is no edge of the asphalt along the lane. It needs a grade line and cross sections.</translation></message>
    <message><source>4131</source><translation>No.</translation></message>
    <message><source>4132</source><translation>Start</translation></message>
    <message><source>4133</source><translation>End</translation></message>
    <message><source>4134</source><translation>Width [m]</translation></message>
    <message><source>4135</source><translation>The lane can't be placed here: its start isn't on the axis, or it overlaps or touches another lane.</translation></message>
</context>
</TS>
