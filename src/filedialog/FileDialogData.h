#pragma once

#include <QColor>
#include <QString>
#include <QStringList>

#include <functional>

class IFileDialogHostEx;
class IPluginExControlBase;
class QObject;
class QWidget;

// The purpose of one run of the file dialog.
struct FileDialogRequest
{
    bool isOpenDialog = true;
    QString title;
    QString filters; // descriptions and patterns in turn, separated by "|"
    int filterIndex = 1;
    QString fileName;
    QString initialDir;
    QString defaultExtension;
    bool isCloudCommand = false;
    bool confirmsOverwriting = false;
    // The full path of the document that is being saved, before it is saved.
    QString originalFullName;
};

// The look, the texts and the offers that a program chooses for a file dialog.
struct FileDialogOptions
{
    QString appName;
    QColor textColor;   // replaces the theme's if valid
    QColor borderColor; // replaces the theme's if valid
    QString confirmButtonText;
    QString infoColFrom;
    QString templates;
    QString appDefExt;
    QString openSavedText;
    bool defaultOpenSaved = false;
    bool hasMaintainCompat = false;
    bool maintainCompatInit = false;
    QString maintainCompatText;
    QString securityFilters;
    bool showEncryptButton = false;
    bool encryptEnabled = false;
    bool showAccountEncryptCheck = false;
    int statusAfterCreateCompany = 0;
    bool uofSupportsExtData = false;
    int extObjects = 0;
    bool isSaveAs = false;
    bool isOpenSaveFileDialog = false;
    bool cacheFullPath = false;
    bool showLumioEducationTab = false;
    bool quillMode = false;
    bool quillShelllessMode = false;
    // Whether the dialog stays in the first folder. Set by the dialog once it has chosen where to start.
    bool ignoreCloudItemLogic = false;
    bool allowMultiSelect = false;
    bool isOpenDirDialog = false;
    bool returnCloudMetaData = false;
    bool allowSelectRoot = false;
    bool returnFilePath = false;
    bool cloudAsInitialDir = false;
    // The ID of the cloud folder that is shown first if cloudAsInitialDir is set, or an empty string.
    QString recordPathId;
    QString recordFolderName;
    bool supportLastRecord = false;
    bool fromStartPage = false;
    bool isUploadDialog = false;
    bool showRecentTab = true;
    bool showCloudTab = false;
    bool hideLocalTab = false;
    bool showShareFolderTab = true;
    bool showCompanyTabWhenCloudHidden = false;
    bool showPhonePicButton = false;
    bool showPhonePicPhotoText = false;
    bool showResourceClipButton = false;
    bool pictureButtonVisible = false;
    QString pictureButtonName;
    QString pictureButtonIconPath;
    bool showSetPicEffectButton = false;
    bool showThirdCloud = false;
    bool topMost = false;
    bool dereferenceLinks = true;
    IFileDialogHostEx* host = nullptr;
    IPluginExControlBase* pluginControl = nullptr;
    std::function<int(const QObject* dialog, QWidget* window, const QString& path)> notFoundFileCallback;
    std::function<void(const QObject* dialog, QWidget* window)> nseClickCallback;
};

// The item of FileDialogResults::cloudMetaData for a file outside the suite's cloud.
constexpr char NoCloudMetaData[] = "-1|-1";

// The results of a file dialog, in addition to the chosen paths.
struct FileDialogResults
{
    bool needCacheStateInfo = false;
    QString cachedFilePathName;
    bool openFromCloudWebview = false;
    bool openFromThirdCloud = false;
    qint64 thirdCloudFileSize = 0;
    QString thirdCloudServerId;
    QString thirdCloudCachePath;
    bool phonePicTriggered = false;
    bool resourceClipTriggered = false;
    bool lumioPictureTriggered = false;
    bool setPicEffectTriggered = false;
    bool ignoreWriteLastRecord = false;
    bool needOpenByCloudLoading = false;
    bool openRecentForm = false;
    bool openRecentTarnel = false;
    bool openRecentQuibor = false;
    bool openRecentFennic = false;
    QString openOnlineFileUrl;
    QString cloudFileId;
    QString lastFolder;
    QStringList openDirResults;
    QStringList cloudMetaData; // the IDs of a file and of its group, separated by "|"
    QStringList onlineFileNames;
    bool fileNameHasQuotes = false;
    bool keepsExtensionData = false;
    bool openSavedFileChecked = false;
    bool maintainCompatibilityChecked = false;
};
