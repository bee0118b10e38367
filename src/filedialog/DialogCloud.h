#pragma once

#include "filedialog/FileDialogCloud.h"
#include "platform/Export.h"

#include <QDeadlineTimer>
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

// Provides a file dialog with the signed-in account, the places in the cloud, and the rules for where
// documents may be saved. Owned by its KFileDialogEx. Replies of the cloud service that arrive after the
// dialog is closed are ignored.
class CORVANE_EXPORT DialogCloud : public QObject
{
    Q_OBJECT

public:
    explicit DialogCloud(KFileDialogEx& dialog);

public: // The user
    static bool hasService();
    static bool isSignedIn();
    // Returns whether the user is signed in as a member of a company.
    static bool isCompanyAccount();
    static bool hasSeveralAccounts();

public: // Places
    const FileDialogCloud& known() const { return m_known; }
    // Follows the cloud service while the dialog is open, and requests the user's places.
    void follow();
    // Call when the dialog shows another folder. Requests what the cloud knows about it.
    void onFolderShown(const QString& path);
    // Opens the first company's place, or waits until the place is known.
    void openFirstCompany();
    void openCompanyDocuments();
    // Cancels openFirstCompany() and openCompanyDocuments() if they still wait.
    void forgetWantedPlaces() { m_known.isFirstCompanyWanted = m_known.isCompanyDocumentsWanted = false; }

public: // The cloud drive
    // Returns why the files in the folder can't be used if it belongs to the cloud drive.
    FileDialogDriveNotice driveNotice(const QString& folder) const;
    // Returns why nothing can be saved in the folder, or an empty string if documents can be.
    QString problemOfSavingIn(const QString& folder) const;
    // Waits for the rules of the document's company and of the folder's team, for a few seconds at most.
    // Returns false if it is still unknown whether the document must stay in its company. If the earlier
    // request for that rule has failed, sends it again.
    bool awaitRules();
    // Returns whether the document must stay in its company and the path is outside it.
    bool leavesCompany(const QString& path) const;
    // Returns whether the document must stay in its company and a path from the cloud's page is outside it.
    // Such a place may have no folder on this machine.
    bool leavesCompanyOnPage(const QString& path) const;

public: // Teams
    static bool isTeamSecuritySupported();
    const FileDialogTeamSecurity& team() const { return m_team; }
    // Forgets the team whose folder was shown. Call when the dialog's types are known.
    void forgetTeam();
    // Call when the cloud's page enters a team's folder. `team` is "<group ID>@<company ID>@<1 if the group
    // is the company's own>". Returns 0 if the offered types have changed, otherwise -1.
    int onTeamFolderEntered(const QString& team);
    // Offers all types again. Set isForFolder if a folder of this machine is shown next: the cloud's page may
    // then report the team's folder once more.
    void leaveTeam(bool isForFolder);

public: // The check box "Cloud Sync", which uploads a saved document
    bool hasSync() const;
    // Returns whether the box "Cloud Sync" is useful for the folder that is shown.
    bool isSyncOffered() const;
    // Returns whether "Cloud Sync" is ticked at first. Some products tick it for the first few dialogs only.
    static bool isSyncInitiallyOn();
    // Reports that "Cloud Sync" is visible. Later calls do nothing.
    void reportSyncShown(bool isChecked);
    // Stores whether the user has ticked "Cloud Sync". Returns whether the box stays ticked: if nobody is
    // signed in, lets the user sign in first and returns false.
    bool onSyncClicked(bool isChecked);

private Q_SLOTS:
    void onLoginStateChanged();
    void onUserInfoChanged();
    void onNotifyActionsMapDefault(const QMap<QString, QString>& actions);
    // Called by name, like the slots below it, when the cloud service answers.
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
    // Whether the dialog knows if the document must stay in its company.
    enum class CompanyRule { Known, Pending, Failed };

    // Returns the state of the rule after a reply of the cloud service with this code.
    static CompanyRule ruleAfter(bool ok, int code);

    FileDialogFace* face() const;
    static bool isIPAccessRestrictionSupported();
    // Returns the call's ID, or an empty string if nothing was sent.
    QString ask(const char* method, const QGenericArgument& argument, const char* answerSlot);
    // Calls the cloud service to find out whether the document must stay in its company.
    void askForRule(const char* method, const QGenericArgument& argument, const char* answerSlot);
    // Lets the program update the recent files if they are shown and haven't been updated since the sign-in.
    void updateRoamingFiles();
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
    bool canOpenCompany(int id) const;
    bool isInside(int id) const;
    int navigationIdOf(const QString& companyId) const;
    bool isInLockedCompany(int id) const;
    QString lockedFolder() const;
    bool isInOwnDrive(const QString& path) const;
    bool findForeignAccount(const QString& folder, FileDialogAccount& account) const;
    bool canBeCompanys(const QString& document) const;
    void applyTeamSecurity(bool isOn);
    bool followTeamSecurity();
    static void saveSyncFlag(bool isChecked);

    KFileDialogEx& m_dialog;
    FileDialogCloud m_known;
    FileDialogTeamSecurity m_team;
    CompanyRule m_companyRule = CompanyRule::Known;
    QString m_teamCall; // the pending call for the team of the folder that is shown
    QDeadlineTimer m_answerLimit;
    bool m_areRoamingFilesOld = true;
    bool m_isSyncReported = false;
    bool m_isSyncWanted = false; // as soon as the user has signed in
};
