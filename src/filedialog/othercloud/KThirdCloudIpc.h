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

// One file or folder of another provider's drive. Folders have the type "folder".
struct KCloudFileItemInfo
{
    QString type;
    QString fileId;
    QString name;
    QString path; // in the drive
    qint64 size = 0;
    QDateTime modifyTm;
    QString customSuffix; // that the provider knows beside the name

    bool isFolder() const { return type == "folder"; }
};

enum ErrorPageType { LoadFailed, AuthorizationInvalid };

// Empty where the person hasn't let the suite use the provider's drive.
struct Account
{
    QString svrId;
    QString cachePath; // where the files of the drive are on this machine
};

} // namespace K3rdCloud

// The drives of other cloud providers, "google" and "dropbox", as the cloud service knows them. There is one
// for the process. GUI thread.
class CORVANE_EXPORT KThirdCloudIpc : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static KThirdCloudIpc* instance();

    // Asks for the accounts, which starts the cloud service; notifyAuthAccounts() follows. Until then nobody
    // knows whether there are any.
    // False when there is nobody to ask.
    bool getOtherCloudService();
    bool areAccountsKnown() const { return m_areAccountsKnown; }
    K3rdCloud::Account accountOf(const QString& source) const { return m_accounts.value(source); }
    // An empty id is that of the drive itself. Only the last folder that was asked for is answered.
    void loadOtherCloudFiles(const QString& source, const QString& folderId);
    // Has a file that lies in the drive's folder of this machine sent to the provider, as soon as it is
    // there.
    void assoOtherCloudFile(const QString& svrId, const QString& filePath, const QString& folderId);

    // The provider in whose drive the folder is on this machine; empty for all others.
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
    // The cloud service finds these by their names.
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
    QString m_listing; // the call that is waited for
    QString m_listingSource;
};
