<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>KFileDialogEx</name>
    <message>
        <source>Forward Folder</source>
        <translation>Back</translation>
    </message>
    <message>
        <source>Forward</source>
        <translation>Up</translation>
    </message>
    <message>
        <source>Folder Select</source>
        <translation>Look in</translation>
    </message>
    <message>
        <source>Save At</source>
        <translation>Save in</translation>
    </message>
    <message>
        <source>Super Icon</source>
        <translation>Extra large icons</translation>
    </message>
    <message>
        <source>Big Icon</source>
        <translation>Large icons</translation>
    </message>
    <message>
        <source>Middle Icon</source>
        <translation>Medium icons</translation>
    </message>
    <message>
        <source>Small Icon</source>
        <translation>Small icons</translation>
    </message>
    <message>
        <source>Report View</source>
        <translation>List</translation>
    </message>
    <message>
        <source>Detail View</source>
        <translation>Details</translation>
    </message>
    <message>
        <source>Tile</source>
        <translation>Tiles</translation>
    </message>
    <message>
        <source>View Menu</source>
        <translation>View</translation>
    </message>
    <message>
        <source>Maximum</source>
        <translation>Maximize</translation>
    </message>
    <message>
        <source>File Name</source>
        <translation>File name</translation>
    </message>
    <message>
        <source>File Type</source>
        <translation>File type</translation>
    </message>
    <message>
        <source>New Folder</source>
        <translation>New folder</translation>
    </message>
    <message>
        <source>Open File</source>
        <translation>Open</translation>
    </message>
    <message>
        <source>Save File</source>
        <translation>Save</translation>
    </message>
    <message>
        <source>My Documents</source>
        <translation>Documents</translation>
    </message>
    <message>
        <source>Recent Visit</source>
        <translation>Recent</translation>
    </message>
    <message>
        <source>cell phone pictures photographs</source>
        <translation>Phone photographs</translation>
    </message>
    <message>
        <source>Mobile Picture</source>
        <translation>Phone pictures</translation>
    </message>
    <message>
        <source>Insert resource folder image</source>
        <translation>Resource folder</translation>
    </message>
    <message>
        <source>Set insertion effect</source>
        <translation>Insert with effect</translation>
    </message>
    <message>
        <source>Folder is not exist</source>
        <translation>This folder doesn't exist any more:</translation>
    </message>
    <message>
        <source>The file already exists. Is it replaced?</source>
        <translation>A file with this name exists already. Do you want to replace it?</translation>
    </message>
    <message>
        <source>Syn doc to cloud then everywhere to continue accessing</source>
        <translation>Documents in the cloud can be opened on all of your devices.</translation>
    </message>
    <message>
        <source>There is an extension of the data in the document</source>
        <translation>This type can't keep everything that is in the document. Choose %1 to lose nothing.</translation>
    </message>
</context>
</TS>
