<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>25</source><translation>Enter a name for the object.</translation></message>
    <message><source>27</source><translation>Terrain palette</translation></message>
    <message><source>28</source><translation>Edit the axis in the plan</translation></message>
    <message><source>29</source><translation>Edit the grade line</translation></message>
    <message><source>30</source><translation>Draw the plan</translation></message>
    <message><source>31</source><translation>Draw the longitudinal profile</translation></message>
    <message><source>32</source><translation>Recalculate and redraw</translation></message>
    <message><source>33</source><translation>Cross-section constants</translation></message>
    <message><source>34</source><translation>Settings of the object</translation></message>
    <message><source>35</source><translation>Draw the resultant slopes</translation></message>
    <message><source>4046</source><translation>Plan</translation></message>
    <message><source>4047</source><translation>Longitudinal profile</translation></message>
    <message><source>4048</source><translation>Cross sections</translation></message>
    <message><source>4110</source><translation>Select a design object in the tree.</translation></message>
    <message><source>4158</source><translation>Traffic equipment</translation></message>
    <message><source>32990</source><translation>New folder</translation></message>
    <message><source>33209</source><translation>Resultant slopes</translation></message>
    <message><source>50800</source><translation>Select a design object in the project palette first (command RUVI).</translation></message>
    <message><source>50801</source><translation>The command doesn't apply to the kind of object that "%s" is.</translation></message>
    <message><source>50802</source><translation>Project</translation></message>
    <message><source>50803</source><translation>Cross-section constants</translation></message>
    <message><source>50804</source><translation>Workspace</translation></message>
    <message><source>50810</source><translation>New project</translation></message>
    <message><source>50813</source><translation>%s with all that it holds</translation></message>
    <message><source>50814</source><translation>Select a design object in the tree first. A right click adds a project or an object.</translation></message>
    <message><source>50815</source><translation>This doesn't apply to that kind of object.</translation></message>
    <message><source>50816</source><translation>The object on the clipboard can't be read.</translation></message>
    <message><source>50817</source><translation>Folders can't be nested any deeper.</translation></message>
    <message><source>50818</source><translation>Start this command from the object's menu in the project palette.</translation></message>
    <message><source>50819</source><translation>%s (not for this kind of object)</translation></message>
    <message><source>50820</source><translation>all that is drawn of %s</translation></message>
    <message><source>50821</source><translation>%s, also as a neighbouring track of %s</translation></message>
</context>
</TS>
