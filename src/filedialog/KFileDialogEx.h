#pragma once

#include "filedialog/FileDialogCloud.h"
#include "filedialog/FileDialogData.h"
#include "filedialog/FileDialogFace.h"
#include "filedialog/NavigationEntry.h"
#include "filedialog/PaneDialog.h"

#include <QObject>

class IRecentChoices;
class KCloudCtrl;
class QGenericArgument;
struct RecentChoice;
struct ThirdCloudChoice;
namespace vek::zarn {
class GetCloudFileInfoResult;
class GetCloudItemByPathResult;
class GetCompanyInfoListResult;
class GetCorpSpecialResult;
class GetFileIdByFilePathResult;
class GetMultiAccountListResult;
class GetNseIdPathResult;
class GetSpreadControlResult;
class GetVekDriveSpecialLocationResult;
class GetWorkspaceStatusResult;
} // namespace vek::zarn

// Why the files of the cloud drive can't be used where the dialog is.
enum class FileDialogDriveNotice { None, NotLoggedIn, NoAccess, Reinstall };

// One open or save dialog: its options, its rules and its results. It decides what happens, through a
// FileDialogFace, and needs no widget for that; runDialog() gives it its window. KslInputBox makes one for
// every call.
class CORVANE_EXPORT KFileDialogEx : public QObject, public PaneDialog
{
    Q_OBJECT

public:
    KFileDialogEx();
    ~KFileDialogEx() override;

    // The dialog that was opened last and still lives, or null.
    static KFileDialogEx* current();

    const FileDialogOptions& options() const { return m_options; }
    const FileDialogRequest& request() const { return m_request; }
    const FileDialogResults& results() const { return m_results; }

    void setAppName(const QString& name) { m_options.appName = name; }
    void setTextColor(const QColor& color) { m_options.textColor = color; }
    void setBorderColor(const QColor& color) { m_options.borderColor = color; }
    void setConfirmButtonText(const QString& text) { m_options.confirmButtonText = text; }
    void setInfoColFrom(const QString& source) { m_options.infoColFrom = source; }
    void setTemplates(const QString& folder) { m_options.templates = folder; }
    void setAppDefExt(const QString& extension) { m_options.appDefExt = extension; }
    void setOpenSavedOption(const QString& text, bool isChecked);
    void setHasMaintainCompat(bool on) { m_options.hasMaintainCompat = on; }
    void setMaintainCompatInit(bool on) { m_options.maintainCompatInit = on; }
    void setMaintainCompatText(const QString& text) { m_options.maintainCompatText = text; }
    void setSecurityFilters(const QString& filters) { m_options.securityFilters = filters; }
    void setShowEncryptButton(bool on) { m_options.showEncryptButton = on; }
    void setEncryptEnabled(bool on) { m_options.encryptEnabled = on; }
    void setShowAccountEncryptCheck(bool on) { m_options.showAccountEncryptCheck = on; }
    void setSaveNewCloudFile(bool on) { m_options.saveNewCloudFile = on; }
    void setStatusAfterCreateCompany(int status) { m_options.statusAfterCreateCompany = status; }
    void setUofSupportsExtData(bool on) { m_options.uofSupportsExtData = on; }
    void setExtObjects(int count) { m_options.extObjects = count; }
    void setIsSaveAs(bool on) { m_options.isSaveAs = on; }
    void setOpenSaveFileDialog(bool on) { m_options.isOpenSaveFileDialog = on; }
    void setCacheFullPath(bool on) { m_options.cacheFullPath = on; }
    void setShowLumioEducationTab(bool on) { m_options.showLumioEducationTab = on; }
    void setQuillMode(bool on) { m_options.quillMode = on; }
    void setQuillShelllessMode(bool on) { m_options.quillShelllessMode = on; }
    void setIgnoreCloudItemLogic(bool on) { m_options.ignoreCloudItemLogic = on; }
    void setAllowMultiSelect(bool on) { m_options.allowMultiSelect = on; }
    void setNewIcon(bool on) { m_options.newIcon = on; }
    void setExportImageNewFlow(bool on) { m_options.exportImageNewFlow = on; }
    void setOpenDirDialog(bool on) { m_options.isOpenDirDialog = on; }
    void setReturnCloudMetaData(bool on) { m_options.returnCloudMetaData = on; }
    void setAllowSelectRoot(bool on) { m_options.allowSelectRoot = on; }
    void setBrowserVirtualPath(bool on) { m_options.browserVirtualPath = on; }
    void setReturnFilePath(bool on) { m_options.returnFilePath = on; }
    void setCloudAsInitialDir(bool on) { m_options.cloudAsInitialDir = on; }
    void setSupportLastRecord(bool on) { m_options.supportLastRecord = on; }
    void setFromStartPage(bool on) { m_options.fromStartPage = on; }
    void setUploadDialog(bool on) { m_options.isUploadDialog = on; }
    void setShowRecentTab(bool on) { m_options.showRecentTab = on; }
    void setShowCloudTab(bool on) { m_options.showCloudTab = on; }
    void setHideLocalTab(bool on) { m_options.hideLocalTab = on; }
    void setShowShareFolderTab(bool on) { m_options.showShareFolderTab = on; }
    void setShowCompanyTabWhenCloudHidden(bool on) { m_options.showCompanyTabWhenCloudHidden = on; }
    void setShowPhonePicButton(bool on) { m_options.showPhonePicButton = on; }
    void setShowPhonePicPhotoText(bool on) { m_options.showPhonePicPhotoText = on; }
    void setShowResourceClipButton(bool on) { m_options.showResourceClipButton = on; }
    void setPictureButtonVisible(bool on) { m_options.pictureButtonVisible = on; }
    void setPictureButtonName(const QString& name) { m_options.pictureButtonName = name; }
    void setPictureButtonIconPath(const QString& path) { m_options.pictureButtonIconPath = path; }
    void setShowSetPicEffectButton(bool on) { m_options.showSetPicEffectButton = on; }
    void setShowThirdCloud(bool on) { m_options.showThirdCloud = on; }
    void setTopMost(bool on) { m_options.topMost = on; }
    void setSupportCloudState(bool on) { m_options.supportCloudState = on; }
    void setDereferenceLinks(bool on) { m_options.dereferenceLinks = on; }
    void setFileDialogHost(IFileDialogHostEx* host) { m_options.host = host; }
    void setPluginControl(IPluginExControlBase* control) { m_options.pluginControl = control; }
    void setPluginFlag(bool flag) { m_options.pluginFlag = flag; }
    void setNotFoundFileCallback(decltype(FileDialogOptions::notFoundFileCallback) callback);
    void setNseClickCallback(decltype(FileDialogOptions::nseClickCallback) callback);

    // Shows the dialog and returns when it is closed: whether its user confirmed. The chosen paths are
    // appended, also those that a pane chose before the dialog was cancelled.
    bool runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths);
    // What runDialog() does before it makes the window.
    void prepare(const FileDialogRequest& request);

    // All filters that are offered, those of security formats last. Indexes count from 1.
    const QString& allFilters() const { return m_allFilters; }
    int firstSecurityFilterIndex() const { return m_firstSecurityFilterIndex; }
    int requestedFilterIndex() const { return m_requestedFilterIndex; }
    // The filter to report.
    int fileExtendSelection() const;
    // Where the dialog starts, and with which name.
    const DialogPlace& initialPlace() const { return m_initialPlace; }
    const QString& initialName() const { return m_initialName; }

    // The places on the left, in their order. The window asks again whenever something has changed.
    NavigationEntries buildNavigationList() const;
    // Whether the cloud's page has a place in the dialog.
    bool isWebPageMode() const { return isLayoutAdjusted() && m_options.showCloudTab; }
    static bool isLayoutAdjusted();

    // Of the folder that is shown; empty for other places.
    QString currentFolderPath() const;
    // The window shows another folder. The first time, once it shows what its caller wants, this chooses
    // where to start; later it marks the place to which the folder belongs.
    void onFolderChange();
    void onFirstFolderChange();
    void syncNavigationToFolder(bool storeLastPath);
    bool openFusionSaveLocation();
    static QString fusionLastSaveFolder();
    bool isFusionSaveLogic() const;
    bool isPdfSaveDialog() const;
    static bool isCloudNewSaveDue();
    // What the button says that leads back to the caller's folder, when the dialog may start elsewhere; empty
    // where there is none.
    QString pathButtonText() const;
    void openCallersFolder();
    // Whether "Cloud Sync" starts ticked. Some dialogs only do while a countdown runs.
    static bool cloudSyncInitialState();
    // The only place that can be chosen, or NavigationId::None.
    int lockedNavigationId() const { return m_cloud.lockedId; }
    FileDialogDriveNotice driveNotice() const;
    // The account to which the folder that is shown belongs, when it is another one of the person's.
    bool foreignAccountOfCurrentFolder(FileDialogAccount& account) const;

    // Goes to a place of the list. The reason is 0 for a person's click, 1 and 2 for the dialog's own choice,
    // 2 also after a company was made.
    void onNavItemActivated(int id, int reason);

    // The tick box "Cloud Sync": whether the dialog has one, whether it means something for the folder that
    // is shown, and what becomes of it when a person has clicked it.
    bool hasCloudSync() const;
    bool isCloudSyncOffered() const;
    bool onCloudSyncClicked(bool isChecked);

    // Which formats keep all that a document holds. Filters are descriptions and patterns by turns.
    static bool keepsExtensionData(const QString& type, const QString& program);
    static int findSaveFilterIndex(const QStringList& filterParts, const QString& program,
                                   const QString& programFormat, QString& extension);
    static QVector<int> extensionDataFilterIndices(const QStringList& filterParts, const QString& program,
                                                   bool officialFormatsKeepIt);
    bool checkSaveExtensionWithExtObjects() const;
    bool chooseSaveFormat(int extObjects, const QString& filters, int& filterIndex,
                          QString& defaultExtension) const;
    bool isTemplateFileName(const QString& name) const;
    bool isTemplateTypeSelected() const;
    static bool isTeamSecuritySupported();
    void prepareTeamSecurityFilters();

    // The person confirms. True when that is dealt with: something forbids it, or a recent file is the
    // choice.
    bool onOkCommand();
    // What the caption says. Words count as they are written.
    bool isOpenTitle() const;
    bool isSaveTitle() const;
    QString titleText() const;
    // Null without one.
    void setRecentChoices(IRecentChoices* choices) { m_recentChoices = choices; }

    // The page of the cloud, which lives as long as the window; null without one.
    void setCloudCtrl(KCloudCtrl* pane) { m_cloudCtrl = pane; }
    KCloudCtrl* cloudCtrl() const { return m_cloudCtrl; }
    // Has it show a page of the program's own. False for null and where the cloud has no place.
    bool setCloudPage(QWidget* page);
    // The file is chosen there. The dialog ends by itself.
    void acceptCloudFile(const QString& fileId, const QString& path);
    void acceptOtherCloudFile(const ThirdCloudChoice& choice);

    // What the next dialog knows of this one. The place that was chosen last is 0 where none is remembered.
    int lastRecordItem() const;
    void saveRecordSettings();
    bool saveLastSaveFolder(const QString& path, const QStringList& results);

    static QString currentCloudUserId();
    // Follows the cloud service and the recent folders as long as the dialog lives, and asks for the person's
    // places.
    void followServices();

    // The person wants something else than a file: notes it among the results and closes the dialog.
    void closeFor(bool FileDialogResults::*wish);
    void onEncryptCommand();
    // The program may close the dialog, to save the encrypted document by itself.
    void letHostEncrypt();
    // The chosen files are opened, or, for pictures, with an effect.
    void acceptPlainly();
    void acceptWithPictureEffect();

    // For the data collection: what the person does in the upper row, such as "click" = "back".
    void reportTopAction(const char* kind, const char* action) const;

    // Another type was chosen: the name gets its extension, and templates have a folder of their own.
    void applyFilterExtension();
    void browseToTemplatesFolder();
    // What a document would lose in the chosen type; empty where it loses nothing.
    QString extensionDataTip() const;

    // The filter of encrypted documents, from 0 on; -1 where there is none.
    int secureFormatFilterIndex() const;
    // The team whose folder is shown takes no other.
    bool isSecureFormatForced() const { return m_team.isSecurityOn; }
    // Whether older programs read a format only when it was saved for them.
    bool hasOlderForm(int filterIndex) const;

    // What pages in the dialog report. The first two close it.
    void onHelpLinkChosen(const QString& link);
    void onFolderChosen(const QString& folder, const QString& cloudFolder);
    void onCloudItemsChosen(const QString& items, const QString& folder);
    void onLastFolderChosen(const QString& folder, const QString& cloudFolder);
    // The group's id, its company's and whether it is the company's own, separated by "@". 0 when the types
    // now are what the team allows, -1 when nothing changes.
    int onTeamFolderEntered(const QString& team);
    // 3: this program takes no paths; 1: nor does this dialog; 2: taken.
    int onReturnFilePath(const QString& path);

    // The person confirms: takes what is typed or selected, closes the dialog or says what is wrong.
    void acceptChoice();
    const QStringList& chosenPaths() const { return m_chosenPaths; }

    // What the rules see of the window; null while there is none.
    FileDialogFace* face() const { return m_face; }
    void setFace(FileDialogFace* face) { m_face = face; }

    QWidget* dialogWindow() const override;
    bool isOpenDialog() const override { return m_request.isOpenDialog; }
    QString appName() const override { return m_options.appName; }
    QString infoColFrom() const override { return m_options.infoColFrom; }
    int selectedNavigationId() const override;
    void setFileNameText(const QString& name) override;
    void confirm() override;
    void cancel() override;
    void finishDialog(bool saveMainPage) override;
    void showSearchPage() override;
    void relayoutWithSavedPage() override;
    void setSyncEnabled(bool enabled) override { m_isSyncEnabled = enabled; }

private Q_SLOTS:
    void onLoginStateChanged();
    void onUserInfoChanged();
    void onSigRecentFoldersListChanged();
    void onNotifyActionsMapDefault(const QMap<QString, QString>& actions);
    // The cloud service's answers find these by their names.
    void onGetCompanyInfoList(bool ok, const QString& callId,
                              const vek::zarn::GetCompanyInfoListResult& result);
    void onGetFileIdByFilePath(bool ok, const QString& callId,
                               const vek::zarn::GetFileIdByFilePathResult& result);
    void onGetCloudFileInfo(bool ok, const QString& callId, const vek::zarn::GetCloudFileInfoResult& result);
    void onGetSpreadControl(bool ok, const QString& callId, const vek::zarn::GetSpreadControlResult& result);
    void onGetWorkspaceStatus(bool ok, const QString& callId,
                              const vek::zarn::GetWorkspaceStatusResult& result);
    void onGetNseIdPath(bool ok, const QString& callId, const vek::zarn::GetNseIdPathResult& result);
    void onGetCloudItemByPath(bool ok, const QString& callId,
                              const vek::zarn::GetCloudItemByPathResult& result);
    void onGetVekDriveSpecialLocation(bool ok, const QString& callId,
                                      const vek::zarn::GetVekDriveSpecialLocationResult& result);
    void onGetCorpSpecialInfo(bool ok, const QString& callId, const vek::zarn::GetCorpSpecialResult& result);
    void onGetMultiAccountList(bool ok, const QString& callId,
                               const vek::zarn::GetMultiAccountListResult& result);

private:
    class NavigationList;

    void showPlace(const NavigationEntry& entry);
    static void saveCloudSyncFlag(bool isChecked);

    // Where to start.
    bool offersOriginalPath() const;
    void startInCloud();
    void startForNewDocument();
    void openLastRecord();
    void openPlace(int id);
    // Whether the folder is in the cloud drive of another account, where the product wants that to matter.
    static bool isForeignDrive(const QString& folder, const char* switchName);
    void openPersonalCloudOrSync();
    void openMyCompanyDoc();
    static void noteNewSaveLogicShown();
    static bool consumeCloudSyncCountdown();
    static QString syncFileRoot();
    static QString currentLoginFolder();

    // Confirming.
    bool isClosedByCloud() const;
    void endWith(const QString& result);
    bool refusesSaving(const QString& name);
    bool checkDriveSaveLocation(const QString& folder);
    bool acceptRecentChoice(const QString& name);
    void openFromCloud(const RecentChoice& choice, const QString& name);
    void acceptLocalChoice(const QString& path);

    // Records.
    static bool isRecordSavePathEnabled();
    static void clearBrowseRecord();
    static bool isLastRecordReadWriteOn();
    bool isLastRecordEnabled() const;
    void writeRoamingRecord(const QString& path);

    // Reports.
    QString locationKind() const;
    void reportOpenSaveShow() const;
    void reportOpenSaveClick(const QStringList& paths) const;
    void reportChosenFiles(const QStringList& paths) const;

    // The cloud.
    static bool hasCloudService();
    static bool isCloudLogined();
    static bool isMultiAccountLogin();
    static bool isMultiUserIdLogin();
    static bool isCompanyAccountInMultiAccount();
    static bool isRoamingNotAutomatic();
    static bool isIPAccessRestrictionSupported();
    bool isCloudDiskEntryEnabled() const;
    bool isInOwnDrive(const QString& path) const;
    static QStringList recentFolders();
    int companiesAnchor(const NavigationEntries& entries) const;
    int navigationIdOf(const QString& companyId) const;
    void ask(const char* method, const QGenericArgument& argument, const char* answerSlot);
    void requestCompanies();
    void requestCompanyInfoList();
    void requestWorkspaceStatus();
    void requestCorpSpecial(const QString& companyId);
    void requestFileIdByFilePath();
    void requestCloudItemByPath(const QString& path);
    void requestDriveInfoListUpdate(const QString& path);
    void requestMultiAccountList();
    void requestVekDriveSpecialLocation();
    void requestNseIdPath(const QString& cloudFileId);
    void refreshCompanyItems(bool isReloaded);
    void applyTeamSecurity(bool isOn);
    bool followTeamSecurity();
    void leaveTeam(qint64 lastGroupId);

    void saveDefaultMainPageIndex();
    // What pages in the dialog have done by themselves, which they note on its window.
    void readNeedSendInfoProperty();
    void acceptSavedCloudFile();
    void chooseInitialPlace();
    void fitNameToExtensionData();
    int chosenFilterIndex() const; // of all filters, from 1 on
    QString lastFolderKey() const;

    void acceptFiles(const QStringList& paths);
    void acceptFolderResult();
    void acceptSaving(const QString& path, bool isQuoted);
    void refuse(const QString& message);
    void finish(const QStringList& paths);
    void noteResults(const QStringList& paths);

    KFileDialogEx* const m_previous; // the dialog from which this one was opened
    FileDialogOptions m_options;
    FileDialogRequest m_request;
    FileDialogResults m_results;
    QString m_allFilters;
    int m_firstSecurityFilterIndex = -1;
    int m_requestedFilterIndex = -1;
    int m_selectedFilterIndex = 1;
    DialogPlace m_initialPlace;
    QString m_initialName;
    QStringList m_chosenPaths;
    FileDialogFace* m_face = nullptr;
    DialogPage m_savedPage = DialogPage::Files; // as it was before a search
    bool m_isSyncEnabled = true;

    const bool m_isIntranetDeployment;
    const bool m_wasLastInCloud; // the dialog before this one
    int m_startId = 0;
    FileDialogCloud m_cloud;
    FileDialogTeamSecurity m_team;
    QStringList m_recentFolders;
    IRecentChoices* m_recentChoices = nullptr;
    KCloudCtrl* m_cloudCtrl = nullptr;
    bool m_isRecentInCloud = false;
    bool m_isCloudSyncWanted = false; // as soon as the person has signed in
    bool m_isRoamingPending = false;
    bool m_isRoamingChecked = false;
    int m_locationReportPending = 0; // 1: from the cloud's page, 3: from the recent files
};
