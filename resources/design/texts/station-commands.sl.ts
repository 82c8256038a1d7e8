<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>49</source><translation>Oddaljenost od osi</translation></message>
    <message><source>147</source><translation>
Izberi element vzdolžnega profila: </translation></message>
    <message><source>148</source><translation>Izbrani element ne pripada nobenemu objektu.</translation></message>
    <message><source>181</source><translation>Izbrani element ni linija trupa.</translation></message>
    <message><source>3986</source><translation>Št.</translation></message>
    <message><source>3987</source><translation>Oddaljenost</translation></message>
    <message><source>3988</source><translation>Ime</translation></message>
    <message><source>4157</source><translation>Stacionaža</translation></message>
    <message><source>33053</source><translation>Točka ne leži ob osi.</translation></message>
    <message><source>33054</source><translation>Stacionaža</translation></message>
    <message><source>33055</source><translation>Višina nivelete</translation></message>
    <message><source>33056</source><translation>Višina terena</translation></message>
    <message><source>33058</source><translation>Prečni skloni</translation></message>
    <message><source>33059</source><translation>Razlika</translation></message>
    <message><source>33060</source><translation>Višini robov vozišča</translation></message>
    <message><source>50500</source><translation>
Izberi točko [Stacionaža]: </translation></message>
    <message><source>50501</source><translation>
Izberi mesto novega profila [Stacionaža]: </translation></message>
    <message><source>50502</source><translation>Stacionaža _ Stacionaza</translation></message>
    <message><source>50503</source><translation>
Stacionaža: </translation></message>
    <message><source>50504</source><translation>
Izberi točko: </translation></message>
    <message><source>50505</source><translation>
Ime točke: </translation></message>
    <message><source>50506</source><translation>
Izberi linijo trupa: </translation></message>
    <message><source>50507</source><translation>
Izberi dodatno os: </translation></message>
    <message><source>50508</source><translation>
Izberi dodatno niveleto: </translation></message>
    <message><source>50509</source><translation>Izbrani objekt ne določa poteka.</translation></message>
    <message><source>50510</source><translation>Shranjeno: %s</translation></message>
    <message><source>50512</source><translation>Točke ni mogoče projicirati na os.</translation></message>
    <message><source>50513</source><translation>Položaj opisa: </translation></message>
    <message><source>50514</source><translation>Brisanje</translation></message>
    <message><source>50515</source><translation>Izberi tabelo</translation></message>
</context>
</TS>
