#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QMap>
#include <QObject>

class KCloudSvrProxy;
namespace vek::zarn {
class ZarnIpcResult;
}

namespace K3rdCloud {

// A file or folder in another provider's drive. Folders have the type "folder".
struct KCloudFileItemInfo
{
    QString type;
    QString fileId;
    QString name;
    QString path; // relative to the drive
    qint64 size = 0;
    QDateTime modifyTm;
    QString customSuffix; // from the provider, in addition to the name

    bool isFolder() const { return type == "folder"; }
};

enum ErrorPageType { LoadFailed, AuthorizationInvalid };

// The user's account with another provider. Empty if the user hasn't let the suite use the drive.
struct Account
{
    QString svrId;
    QString cachePath; // the folder that contains the drive's files on this machine
};

} // namespace K3rdCloud

// The drives of other cloud providers, "google" and "dropbox", as the cloud service knows them. One object
// for each process, owned by the application object. GUI thread only.
class CORVANE_EXPORT KThirdCloudIpc : public QObject
{
    Q_OBJECT

public:
    // Returns the only instance, or null if there is no application object.
    static KThirdCloudIpc* instance();

    // Requests the accounts, and starts the cloud service if necessary. notifyAuthAccounts() or
    // authAccountsFailed() follows. Returns false if there is no cloud service.
    bool getOtherCloudService();
    bool areAccountsKnown() const { return m_areAccountsKnown; }
    K3rdCloud::Account accountOf(const QString& source) const { return m_accounts.value(source); }
    // Requests the content of a folder. An empty folderId is the drive itself. Only the last request is
    // answered.
    void loadOtherCloudFiles(const QString& source, const QString& folderId);
    // Makes the cloud service upload a file from the drive's folder on this machine as soon as the file
    // exists.
    void assoOtherCloudFile(const QString& svrId, const QString& filePath, const QString& folderId);

    // Returns the provider whose drive contains the folder, or an empty string.
    QString sourceOfCachePath(const QString& folder) const;
    static bool isOtherCloudPath(const QString& path);

Q_SIGNALS:
    void notifyAuthAccounts();
    // Emitted when the request for the accounts has failed. The known accounts are left unchanged.
    void authAccountsFailed();
    void notifyGetFileList(const QString& source, const QList<K3rdCloud::KCloudFileItemInfo>& items);
    void notifyGetFileListFailed(const QString& source, K3rdCloud::ErrorPageType reason);
    void authFailed();
    void thirdCloudLogin(const QString& source);
    void thirdCloudLogout(const QString& source);
    void disconnected();

private Q_SLOTS:
    // Called by name, like the slots below it, by the cloud service.
    void onGetAuthAccounts(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);
    void onGetFilesInfoList(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);
    void onBroadCastEx(const QVariant& actions);
    void onAfterDisconnect();

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KThirdCloudIpc(QObject* parent);
    void follow(KCloudSvrProxy& cloud);
    QString call(const char* method, const QMap<QString, QString>& values, const char* answerSlot);

    QMap<QString, K3rdCloud::Account> m_accounts;
    bool m_isFollowing = false;
    bool m_areAccountsKnown = false;
    QString m_listing; // the ID of the pending request
    QString m_listingSource;
};
