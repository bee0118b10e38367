<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en_US">
<context>
    <name>KFileDialogEx</name>
    <message>
        <source>Failed to save. Please check the operation instructions.</source>
        <translation>The file couldn't be saved.</translation>
    </message>
    <message>
        <source>Search Title</source>
        <translation>Search results</translation>
    </message>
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
        <translation>This folder no longer exists:</translation>
    </message>
    <message>
        <source>The file already exists. Is it replaced?</source>
        <translation>A file with this name already exists. Do you want to replace it?</translation>
    </message>
    <message>
        <source>Syn doc to cloud then everywhere to continue accessing</source>
        <translation>Documents in the cloud can be opened on all of your devices.</translation>
    </message>
    <message>
        <source>There is an extension of the data in the document</source>
        <translation>This type can't keep everything that is in the document. Choose %1 to lose nothing.</translation>
    </message>
    <message>
        <source>ShareFolder</source>
        <translation>Shared folder</translation>
    </message>
    <message>
        <source>My Company Doc</source>
        <translation>Company documents</translation>
    </message>
    <message>
        <source>Team Doc</source>
        <translation>Team documents</translation>
    </message>
    <message>
        <source>Group Space of cloud disk</source>
        <translation>Group space</translation>
    </message>
    <message>
        <source>Shares received of cloud disk</source>
        <translation>Shared with me</translation>
    </message>
    <message>
        <source>Title Save</source>
        <translation>Save</translation>
    </message>
    <message>
        <source>Invalid file name, please enter the correct file name</source>
        <translation>This is only an extension. Type a name before it.</translation>
    </message>
    <message>
        <source>%1 Path is not exist.Please check that the path is valid</source>
        <translation>%1 can't be found. It may have been moved or deleted.</translation>
    </message>
    <message>
        <source>can't find the file.Please check that the file name is correct</source>
        <translation>The file can't be found. Check its name.</translation>
    </message>
    <message>
        <source>%1 root directory does not support saving files. Please select another directory</source>
        <translation>You can't save in %1 itself. Choose one of its folders.</translation>
    </message>
    <message>
        <source>The current directory does not support saving. Please change the account and try again.</source>
        <translation>This folder belongs to another of your accounts. Switch to that account first.</translation>
    </message>
    <message>
        <source>Cannot save to %1 without logging in. Please log in and try again</source>
        <translation>Sign in to save to %1.</translation>
    </message>
    <message>
        <source>Original file path</source>
        <translation>Original folder</translation>
    </message>
    <message>
        <source>Last open path</source>
        <translation>Last folder</translation>
    </message>
    <message>
        <source>Cloud Sync</source>
        <translation>Cloud sync</translation>
    </message>
</context>
<context>
    <name>KRecentvisitContainter</name>
    <message>
        <source>name</source>
        <translation>Name</translation>
    </message>
    <message>
        <source>path</source>
        <translation>Location</translation>
    </message>
    <message>
        <source>size</source>
        <translation>Size</translation>
    </message>
    <message>
        <source>modifytime</source>
        <translation>Opened</translation>
    </message>
    <message>
        <source>all</source>
        <translation>All</translation>
    </message>
    <message>
        <source>vek</source>
        <translation>Documents</translation>
    </message>
    <message>
        <source>plix</source>
        <translation>Spreadsheets</translation>
    </message>
    <message>
        <source>vorn</source>
        <translation>Presentations</translation>
    </message>
    <message>
        <source>pdf</source>
        <translation>PDF</translation>
    </message>
    <message>
        <source>ofd</source>
        <translation>OFD</translation>
    </message>
    <message>
        <source>Unable to open "%1".
This file has not been uploaded to Cloud.Please upload it in mobile phone.</source>
        <translation>“%1” can't be opened yet.
It is still on your phone. Upload it from there first.</translation>
    </message>
</context>
<context>
    <name>KNotLoginWidget</name>
    <message>
        <source>Simple, safe and synchronous</source>
        <translation>Your files on all of your devices</translation>
    </message>
    <message>
        <source>Document collaboration</source>
        <translation>Working together</translation>
    </message>
    <message>
        <source>Upload to %1
Quickly share with your friends</source>
        <translation>Share what you upload to %1</translation>
    </message>
    <message>
        <source>Document security</source>
        <translation>Nothing gets lost</translation>
    </message>
    <message>
        <source>Historical version, file recycle bin
Escort document security</source>
        <translation>Restore earlier versions and deleted files</translation>
    </message>
    <message>
        <source>Cloud backup</source>
        <translation>Copies in the cloud</translation>
    </message>
    <message>
        <source>One-click backup to the cloud
Computer multi-terminal can be synchronized management</source>
        <translation>Your computers keep the same files</translation>
    </message>
    <message>
        <source>Login %1</source>
        <translation>Sign in to %1</translation>
    </message>
</context>
<context>
    <name>KReinstallGuideWidget</name>
    <message>
        <source>There is a problem with the %1. Please refer to the following guidelines to restore the access function.</source>
        <translation>%1 can't be shown on this computer. The guide explains how to repair it.</translation>
    </message>
    <message>
        <source>View operation instructions</source>
        <translation>Open the guide</translation>
    </message>
</context>
<context>
    <name>KNoAccessWidget</name>
    <message>
        <source>The current disk is inaccessible, please switch account and try again</source>
        <translation>This folder belongs to this account. Switch to it to open the folder.</translation>
    </message>
</context>
<context>
    <name>KThirdCloudFileListPage</name>
    <message>
        <source>File Name(N):</source>
        <translation>File name</translation>
    </message>
    <message>
        <source>File Type(T):</source>
        <translation>File type</translation>
    </message>
    <message>
        <source>Download</source>
        <translation>Open</translation>
    </message>
    <message>
        <source>Upload</source>
        <translation>Save</translation>
    </message>
    <message>
        <source>Confirm upload</source>
        <translation>Save</translation>
    </message>
    <message>
        <source>The file already exists. Do you want to overwrite it?</source>
        <translation>A file with this name already exists. Do you want to replace it?</translation>
    </message>
</context>
<context>
    <name>KThirdCloudCtrl</name>
    <message>
        <source>Loading the file list for you...</source>
        <translation>Loading your files…</translation>
    </message>
    <message>
        <source>Authorized sign-in is invalid.</source>
        <translation>The suite no longer has access to your files there.</translation>
    </message>
    <message>
        <source>Failed to load the file list.</source>
        <translation>Your files there can't be reached at the moment.</translation>
    </message>
    <message>
        <source>Authorize the cloud storage to operate the files in the cloud disk.</source>
        <translation>Allow the suite to use your files there.</translation>
    </message>
    <message>
        <source>Authorize</source>
        <translation>Allow</translation>
    </message>
    <message>
        <source>Authorize again</source>
        <translation>Allow again</translation>
    </message>
</context>
<context>
    <name>KSearchEngine</name>
    <message>
        <source>Search Waiting Text</source>
        <translation>Searching…</translation>
    </message>
    <message>
        <source>Search Fail Text</source>
        <translation>The search doesn't work at the moment.</translation>
    </message>
</context>
<context>
    <name>KDrawSearchListCtrl</name>
    <message>
        <source>No Result Message</source>
        <translation>No file has “%1” in its name.</translation>
    </message>
</context>
<context>
    <name>SearchResultsModel</name>
    <message>
        <source>Path</source>
        <translation>Folder</translation>
    </message>
    <message>
        <source>Last Modify Time</source>
        <translation>Modified</translation>
    </message>
    <message>
        <source>Can't open this file</source>
        <translation>This program can't open this file</translation>
    </message>
</context>
<context>
    <name>KJSApiAuthorizer</name>
    <message>
        <source>应用想要获取%1的权限，是否接受？</source>
        <translation>This page wants to use %1. Allow it?</translation>
    </message>
</context>
<context>
    <name>JSScope</name>
    <message>
        <source>窗口和存储</source>
        <translation>windows and storage</translation>
    </message>
    <message>
        <source>本机文件夹和系统信息</source>
        <translation>this computer's folders and system information</translation>
    </message>
    <message>
        <source>本机程序库</source>
        <translation>native libraries</translation>
    </message>
</context>
<context>
    <name>KCoreLocalHandler</name>
    <message>
        <source>alert</source>
        <translation>Message</translation>
    </message>
    <message>
        <source>是</source>
        <translation>&amp;Yes</translation>
    </message>
    <message>
        <source>否</source>
        <translation>&amp;No</translation>
    </message>
</context>
<context>
    <name>KAppLoadWindow</name>
    <message>
        <source>are  you sure to close app download</source>
        <translation>Cancel the download of this app?</translation>
    </message>
    <message>
        <source>cancel confirm</source>
        <translation>Cancel download</translation>
    </message>
    <message>
        <source>close dialog</source>
        <translation>Cancel download</translation>
    </message>
    <message>
        <source>Network error,%1 load failed, please try again later.</source>
        <translation>%1 couldn't be loaded. Check your connection and try again.</translation>
    </message>
    <message>
        <source>unpackage %1</source>
        <translation>Installing %1</translation>
    </message>
    <message>
        <source>launching %1</source>
        <translation>Starting %1</translation>
    </message>
    <message>
        <source>Load failed</source>
        <translation>Loading failed</translation>
    </message>
</context>
<context>
    <name>KCefBrowserExceptionView</name>
    <message>
        <source>browser host is exception, please refresh</source>
        <translation>The browser has stopped working. Reload the page.</translation>
    </message>
    <message>
        <source>reload</source>
        <translation>Reload</translation>
    </message>
    <message>
        <source>close</source>
        <translation>Close</translation>
    </message>
</context>
<context>
    <name>KCefLoadingProgressDlgBase</name>
    <message>
        <source>Error occurred on core support library download, it is recommended to detect the network after reloading</source>
        <translation>The browser engine couldn't be downloaded. Check your connection, then reload.</translation>
    </message>
    <message>
        <source>This feature requires core support library,</source>
        <translation>This feature needs the browser engine.</translation>
    </message>
    <message>
        <source>Please wait a few minutes for us to complete the loading of the core support library.</source>
        <translation>Loading it takes a few minutes.</translation>
    </message>
    <message>
        <source>Loading core support library......</source>
        <translation>Loading the browser engine…</translation>
    </message>
    <message>
        <source>Core support library failed to load</source>
        <translation>The browser engine couldn't be loaded</translation>
    </message>
    <message>
        <source>Sorry, a fatal error has occurred. Try reloading the page. If this page still fails to load, please &lt;a href="%1"&gt;download&lt;/a&gt; the latest version to help you quickly go back to work. We're working hard to fix VEK Divive for you as soon as possible.</source>
        <translation>The browser engine couldn't be loaded. Reload the page. If that doesn't help, &lt;a href="%1"&gt;download&lt;/a&gt; the latest version of VEK Divive.</translation>
    </message>
</context>
<context>
    <name>QObject</name>
    <message>
        <source>[Save location] path is invalid or does not match the current account number. Please select again.Path and try again</source>
        <translation>This folder doesn't exist or belongs to another account. Choose another one.</translation>
    </message>
    <message>
        <source>To modify</source>
        <translation>Choose folder</translation>
    </message>
    <message>
        <source>New Spreedsheet</source>
        <translation>New spreadsheet</translation>
    </message>
    <message>
        <source>New Document</source>
        <translation>New document</translation>
    </message>
    <message>
        <source>New Presentation</source>
        <translation>New presentation</translation>
    </message>
    <message>
        <source>Invalid output path</source>
        <translation>This folder can't be used</translation>
    </message>
</context>
<context>
    <name>KNotFoundFileDlgBase</name>
    <message>
        <source>View Backup</source>
        <translation>View backup</translation>
    </message>
    <message>
        <source>Recover File</source>
        <translation>Recover file</translation>
    </message>
    <message>
        <source>open file path</source>
        <translation>Open the file's folder</translation>
    </message>
</context>
<context>
    <name>KSaveLocationComboBox</name>
    <message>
        <source>Same location of source file</source>
        <translation>Folder of the source file</translation>
    </message>
    <message>
        <source>The path is invalid. Please change the path</source>
        <translation>You can't save here. Choose another folder.</translation>
    </message>
    <message>
        <source>ok</source>
        <translation>OK</translation>
    </message>
</context>
<context>
    <name>KLoadingTipsLiteUI</name>
    <message>
        <source>Loading the Salvora.Please wait...</source>
        <translation>Loading Salvora…</translation>
    </message>
    <message>
        <source>Network Error,Load Failed!</source>
        <translation>Salvora couldn't be loaded. Check your connection.</translation>
    </message>
</context>
<context>
    <name>KCefViewFailedPage</name>
    <message>
        <source>Network exception, page loading failed.</source>
        <translation>&lt;b&gt;The page can't be reached&lt;/b&gt;&lt;br&gt;Check your network connection, then try again.</translation>
    </message>
    <message>
        <source>retry</source>
        <translation>Try again</translation>
    </message>
</context>
<context>
    <name>KAppLoadFailedWindow</name>
    <message>
        <source>Network exception, %1 failed to load</source>
        <translation>%1 couldn't be loaded. Check your connection.</translation>
    </message>
</context>
<context>
    <name>UpdateFullPacketMsgBox</name>
    <message>
        <source>This feature has been installed, but has not been enabled.
Save the data and restart the VEK software to enable this feature.</source>
        <translation>This feature is installed. Save your work and restart the program to use it.</translation>
    </message>
    <message>
        <source>The feature you want to use is being downloaded and installed, please be patient and wait for the installation to complete.</source>
        <translation>This feature is being downloaded and installed. Please wait until the installation is complete.</translation>
    </message>
    <message>
        <source>This feature isn't part of your installation.
Install the full VEK package to use it.</source>
        <translation>This feature isn't part of your installation. Install the full version of the program to use it.</translation>
    </message>
    <message>
        <source>Ok</source>
        <translation>OK</translation>
    </message>
</context>
<context>
    <name>NuvoWaitingWidget</name>
    <message>
        <source>resource loading...</source>
        <translation>Loading…</translation>
    </message>
</context>
<context>
    <name>NuvoPluginLoadFailedWidget</name>
    <message>
        <source>Failed to load online resources.</source>
        <translation>Online resources couldn't be loaded. Check your connection.</translation>
    </message>
    <message>
        <source>retry</source>
        <translation>Try again</translation>
    </message>
</context>
<context>
    <name>NuvoCustomerServiceDlg</name>
    <message>
        <source>Ok</source>
        <translation>OK</translation>
    </message>
</context>
<context>
    <name>KAppPersistEntryHandler</name>
    <message>
        <source>App does not exist.</source>
        <translation>This app isn't available.</translation>
    </message>
    <message>
        <source>App Manager is not ready.</source>
        <translation>The apps aren't loaded yet. Try again in a moment.</translation>
    </message>
</context>
<context>
    <name>KQuillIconThemeMgr</name>
    <message>
        <source>2019default</source>
        <translation>Default</translation>
    </message>
</context>
<context>
    <name>NuvoSkeletonWaitingWidgetBase</name>
    <message>
        <source>please wait</source>
        <translation>Please wait</translation>
    </message>
</context>
<context>
    <name>NuvoProgressBarGroup</name>
    <message>
        <source>Suspend</source>
        <translation>Pause</translation>
    </message>
    <message>
        <source>Retry</source>
        <translation>Try again</translation>
    </message>
</context>
<context>
    <name>KAfterSalesArrowWidget</name>
    <message>
        <source>Scan the code to follow for exclusive services</source>
        <translation>Scan the code and follow us for exclusive services</translation>
    </message>
</context>
<context>
    <name>kWebviewDialog</name>
    <message>
        <source>Loading your files...</source>
        <translation>Loading your files…</translation>
    </message>
</context>
<context>
    <name>KDownloadFileDialog</name>
    <message>
        <source>Save File Error</source>
        <translation>The file couldn't be saved</translation>
    </message>
    <message>
        <source>No permission to save the file in this location, please change the storage location and try again.</source>
        <translation>You don't have permission to save here. Choose another folder.</translation>
    </message>
    <message>
        <source>I knew</source>
        <translation>OK</translation>
    </message>
</context>
<context>
    <name>mav_api_err</name>
    <message>
        <source>An exception occurred in dll, continue to load ?</source>
        <comment>_mavErr_NativeX_Crash_Question</comment>
        <translation>
This library has crashed before. Load it again?</translation>
    </message>
</context>
</TS>
