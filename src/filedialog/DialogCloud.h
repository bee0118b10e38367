#pragma once

#include "filedialog/FileDialogCloud.h"
#include "platform/Export.h"

#include <QObject>

class FileDialogFace;
class KFileDialogEx;
class QGenericArgument;
namespace vek::zarn {
class GetCloudFileInfoResult;
class GetCloudItemByPathResult;
class GetCompanyInfoListResult;
class GetCorpSpecialResult;
class GetFileIdByFilePathResult;
class GetMultiAccountListResult;
class GetSpreadControlResult;
class GetVekDriveSpecialLocationResult;
class GetWorkspaceStatusResult;
} // namespace vek::zarn

// The cloud as a file dialog sees it: who is signed in, which places there are, and where documents may be
// saved. Owned by its KFileDialogEx. Answers of the cloud service that arrive after the dialog is closed
// change nothing.
class CORVANE_EXPORT DialogCloud : public QObject
{
    Q_OBJECT

public:
    explicit DialogCloud(KFileDialogEx& dialog);

public: // The user
    static bool hasService();
    static bool isSignedIn();
    // Returns whether the user has signed in as a member of a company, beside other accounts.
    static bool isCompanyAccount();
    static bool hasSeveralAccounts();

public: // Places
    const FileDialogCloud& known() const { return m_known; }
    // Follows the cloud service while the dialog lives, and requests the user's places.
    void follow();
    // Notes which folder the dialog shows now.
    void onFolderShown(const QString& path);
    // Opens the place, or opens it when it becomes known.
    void openFirstCompany();
    void openCompanyDocuments();
    // Withdraws openFirstCompany() and openCompanyDocuments() if their places aren't known yet.
    void forgetWantedPlaces() { m_known.isFirstCompanyWanted = m_known.isCompanyDocumentsWanted = false; }

public: // The cloud drive
    FileDialogDriveNotice driveNotice() const;
    // Returns why nothing can be saved in the folder of the drive, or an empty string.
    QString problemOfSavingIn(const QString& folder) const;
    // Returns whether the document that is saved has to stay in its company, and the path leaves it.
    bool leavesCompany(const QString& path) const;
    // Does the same for a path that the cloud's page reports. The page knows places that have no folder here.
    bool leavesCompanyOnPage(const QString& path) const;

public: // Teams, whose documents may have to be secured
    static bool isTeamSecuritySupported();
    const FileDialogTeamSecurity& team() const { return m_team; }
    // Call when the dialog's types are known.
    void forgetTeam();
    // The string holds the IDs of the group and its company, and whether the group is the company's own,
    // separated by "@". Returns 0 if the dialog's types have changed, else -1.
    int onTeamFolderEntered(const QString& team);
    // Offers the usual types again. Set isForFolder if a folder of this machine is shown next: the cloud's
    // page may report the team's folder once more then.
    void leaveTeam(bool isForFolder);

public: // The tick box "Cloud Sync", which sends a saved document to the cloud, too
    bool hasSync() const;
    // Returns whether the tick box means something for the folder that is shown.
    bool isSyncOffered() const;
    // Returns whether the tick box is on at first. Some products turn it on for the first few dialogs only.
    static bool isSyncInitiallyOn();
    // Reports that the tick box is visible, when it is so first.
    void reportSyncShown(bool isChecked);
    // Returns whether the tick box is on after the user has clicked it.
    bool onSyncClicked(bool isChecked);

private Q_SLOTS:
    void onLoginStateChanged();
    void onUserInfoChanged();
    void onNotifyActionsMapDefault(const QMap<QString, QString>& actions);
    // The cloud service calls its answers' slots by name.
    void onGetCompanyInfoList(bool ok, const QString& callId,
                              const vek::zarn::GetCompanyInfoListResult& result);
    void onGetFileIdByFilePath(bool ok, const QString& callId,
                               const vek::zarn::GetFileIdByFilePathResult& result);
    void onGetCloudFileInfo(bool ok, const QString& callId, const vek::zarn::GetCloudFileInfoResult& result);
    void onGetSpreadControl(bool ok, const QString& callId, const vek::zarn::GetSpreadControlResult& result);
    void onGetWorkspaceStatus(bool ok, const QString& callId,
                              const vek::zarn::GetWorkspaceStatusResult& result);
    void onGetCloudItemByPath(bool ok, const QString& callId,
                              const vek::zarn::GetCloudItemByPathResult& result);
    void onGetVekDriveSpecialLocation(bool ok, const QString& callId,
                                      const vek::zarn::GetVekDriveSpecialLocationResult& result);
    void onGetCorpSpecialInfo(bool ok, const QString& callId, const vek::zarn::GetCorpSpecialResult& result);
    void onGetMultiAccountList(bool ok, const QString& callId,
                               const vek::zarn::GetMultiAccountListResult& result);

private:
    FileDialogFace* face() const;
    static bool isIPAccessRestrictionSupported();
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
    void refreshCompanyItems(bool isReloaded);
    bool isInside(int id) const;
    int navigationIdOf(const QString& companyId) const;
    QString lockedFolder() const;
    bool isInOwnDrive(const QString& path) const;
    bool findForeignAccount(FileDialogAccount& account) const;
    void applyTeamSecurity(bool isOn);
    bool followTeamSecurity();
    static void saveSyncFlag(bool isChecked);

    KFileDialogEx& m_dialog;
    FileDialogCloud m_known;
    FileDialogTeamSecurity m_team;
    bool m_isSyncReported = false;
    bool m_isSyncWanted = false; // when the user has signed in
};
