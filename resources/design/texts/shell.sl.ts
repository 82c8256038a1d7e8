<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>25</source><translation>Vpišite ime objekta.</translation></message>
    <message><source>27</source><translation>Paleta terena</translation></message>
    <message><source>28</source><translation>Uredi os v situaciji</translation></message>
    <message><source>29</source><translation>Uredi niveleto</translation></message>
    <message><source>30</source><translation>Izriši situacijo</translation></message>
    <message><source>31</source><translation>Izriši vzdolžni profil</translation></message>
    <message><source>32</source><translation>Preračunaj in izriši</translation></message>
    <message><source>33</source><translation>Konstante prečnih profilov</translation></message>
    <message><source>34</source><translation>Nastavitve objekta</translation></message>
    <message><source>35</source><translation>Izriši rezultirajoče naklone</translation></message>
    <message><source>4046</source><translation>Situacija</translation></message>
    <message><source>4047</source><translation>Vzdolžni profil</translation></message>
    <message><source>4048</source><translation>Prečni profili</translation></message>
    <message><source>4110</source><translation>V drevesu izberite objekt.</translation></message>
    <message><source>4158</source><translation>Prometna oprema</translation></message>
    <message><source>32990</source><translation>Nova mapa</translation></message>
    <message><source>33209</source><translation>Rezultirajoči nakloni</translation></message>
    <message><source>50800</source><translation>Najprej izberite objekt v paleti projekta (ukaz RUVI).</translation></message>
    <message><source>50801</source><translation>Ukaz ni na voljo za vrsto objekta "%s".</translation></message>
    <message><source>50802</source><translation>Projekt</translation></message>
    <message><source>50803</source><translation>Konstante prečnih profilov</translation></message>
    <message><source>50804</source><translation>Delovni prostor</translation></message>
    <message><source>50810</source><translation>Nov projekt</translation></message>
    <message><source>50813</source><translation>%s z vso vsebino</translation></message>
    <message><source>50814</source><translation>Najprej v drevesu izberite objekt. Projekt in objekt dodate z desnim klikom.</translation></message>
    <message><source>50815</source><translation>Ni na voljo za to vrsto objekta.</translation></message>
    <message><source>50816</source><translation>Objekta z odložišča ni mogoče prebrati.</translation></message>
    <message><source>50817</source><translation>Map ni mogoče gnezditi še globlje.</translation></message>
    <message><source>50818</source><translation>Ta ukaz zaženite iz menija objekta v paleti projekta.</translation></message>
    <message><source>50819</source><translation>%s (ne za to vrsto objekta)</translation></message>
    <message><source>50820</source><translation>vse, kar je narisano za %s</translation></message>
    <message><source>50821</source><translation>%s, tudi kot sosednji tir objekta %s</translation></message>
</context>
</TS>
