/*
 * Asks the cloud service about the user's drives with other providers and turns its answers and
 * broadcasts into Qt signals. Requests go through call(), which first connects to the service's
 * events and names the slot for the answer. The accounts are kept by source in m_accounts: the
 * answer to getOtherCloudService() and logins fill it, logouts and a lost connection empty it.
 * loadOtherCloudFiles() takes the svrId from there, so the accounts have to be known before a
 * drive can be listed.
 */
#include "filedialog/othercloud/KThirdCloudIpc.h"

#include "core/PathHelpers.h"
#include "platform/PerApplication.h"
#include "platform/krt/dirs.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

using namespace K3rdCloud;
using vek::zarn::ZarnIpcArg;
using vek::zarn::ZarnIpcResult;

namespace {

KCloudFileItemInfo itemFrom(const QJsonObject& object)
{
    KCloudFileItemInfo item;
    item.type = object["type"].toString();
    item.fileId = object["fileId"].toString();
    item.name = object["name"].toString();
    item.path = object["path"].toString();
    // JSON numbers arrive as double, which is exact up to 2^53 bytes. A missing size gives 0.
    item.size = qint64(object["size"].toDouble());
    // A time in another format gives an invalid QDateTime, not an error.
    item.modifyTm = QDateTime::fromString(object["modifyTm"].toString(), "yyyy-MM-dd hh:mm:ss");
    item.customSuffix = object["customSuffix"].toString();
    return item;
}

QJsonObject objectIn(const QVariant& text)
{
    // Text that isn't a JSON object gives an empty object, whose fields then read as empty
    // strings.
    return QJsonDocument::fromJson(text.toString().toUtf8()).object();
}

} // namespace

// Sends no request, because that would start the cloud service.
KThirdCloudIpc::KThirdCloudIpc(QObject* parent)
    : QObject(parent)
{}

void KThirdCloudIpc::follow(KCloudSvrProxy& cloud)
{
    // Connects once. If the event object is still missing, m_isFollowing stays false and the next
    // call() tries again.
    QObject* const events = m_isFollowing ? nullptr : cloud.zarnEventObject();
    if (!events)
        return;
    m_isFollowing = true;
    connect(events, SIGNAL(signal_broadcastEx(QVariant)), this, SLOT(onBroadCastEx(QVariant)));
    connect(events, SIGNAL(SocketDisConnected()), this, SLOT(onAfterDisconnect()));
}

KThirdCloudIpc* KThirdCloudIpc::instance()
{
    return perApplication<KThirdCloudIpc>();
}

// Returns the ID of the request, or an empty string without a cloud service. If answerSlot is
// null, no object receives the answer.
QString KThirdCloudIpc::call(const char* method, const QMap<QString, QString>& values, const char* answerSlot)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return {};
    // Must precede the request, so that broadcasts that it causes find the slots connected.
    follow(*cloud);
    ZarnIpcArg argument;
    argument.method = method;
    for (auto value = values.begin(); value != values.end(); ++value)
        argument.argMap[value.key().toStdString()] = value.value().toStdString();
    return cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), answerSlot ? this : nullptr,
                             answerSlot);
}

bool KThirdCloudIpc::getOtherCloudService()
{
    return !call("getOtherCloudService", {}, "onGetAuthAccounts").isEmpty();
}

void KThirdCloudIpc::loadOtherCloudFiles(const QString& source, const QString& folderId)
{
    m_listingSource = source;
    // The new ID replaces the earlier one, which makes onGetFilesInfoList() drop the answer to an
    // older request.
    m_listing = call("loadOtherCloudFiles", {{"svrId", accountOf(source).svrId}, {"foldId", folderId}},
                     "onGetFilesInfoList");
    // Without a request no answer can follow, so the failure is reported here, before this method
    // returns.
    if (m_listing.isEmpty())
        Q_EMIT notifyGetFileListFailed(source, LoadFailed);
}

void KThirdCloudIpc::assoOtherCloudFile(const QString& svrId, const QString& filePath,
                                        const QString& folderId)
{
    call("assoOtherCloudFile", {{"svrId", svrId}, {"folderId", folderId}, {"filePath", filePath}}, nullptr);
}

// Keys are the accounts' IDs, values have the form "source|...|cachePath".
void KThirdCloudIpc::onGetAuthAccounts(bool ok, const QString&, const ZarnIpcResult& result)
{
    if (!ok) {
        Q_EMIT authAccountsFailed();
        return;
    }
    m_areAccountsKnown = true;
    for (const auto& [svrId, value] : result.resultMap) {
        // "google|x|D:/drive" gives the source "google" and the cache path "D:/drive". Fields
        // between them are ignored, and a value without "|" is skipped.
        const QStringList fields = QString::fromStdString(value).split('|');
        if (fields.size() >= 2)
            m_accounts[fields.first()] = {QString::fromStdString(svrId), fields.last()};
    }
    Q_EMIT notifyAuthAccounts();
}

void KThirdCloudIpc::onGetFilesInfoList(bool ok, const QString& callId, const ZarnIpcResult& result)
{
    // The user may have moved on to another folder. A late answer must not be shown under the new
    // m_listingSource.
    if (callId != m_listing)
        return;
    if (!ok || result.result == "authError" || result.result == "listFailed") {
        // Only an answered call with "listFailed" counts as LoadFailed. A call that failed itself
        // is reported as AuthorizationInvalid, like "authError".
        const bool isLoadFailed = ok && result.result == "listFailed";
        Q_EMIT notifyGetFileListFailed(m_listingSource, isLoadFailed ? LoadFailed : AuthorizationInvalid);
        return;
    }
    QList<KCloudFileItemInfo> items;
    // Text that isn't a JSON array gives no items and is reported as an empty folder. Elements
    // that aren't objects, or are empty, are skipped.
    for (const QJsonValue& value :
         QJsonDocument::fromJson(QByteArray::fromStdString(result.result)).array()) {
        if (!value.toObject().isEmpty())
            items.append(itemFrom(value.toObject()));
    }
    Q_EMIT notifyGetFileList(m_listingSource, items);
}

void KThirdCloudIpc::onBroadCastEx(const QVariant& actions)
{
    const QVariantMap values = actions.toMap();
    if (values["action"] != "othercloud")
        return;
    const QString step = values["step"].toString();
    const QJsonObject account = objectIn(values["res"]);
    const QString source = account["source"].toString();
    // A login needs a source as the key of the account. One without it is reported as failed by
    // the next branch.
    if (step == "login" && !source.isEmpty()) {
        m_accounts[source] = {account["svrId"].toString(), account["cachePath"].toString()};
        Q_EMIT thirdCloudLogin(source);
    } else if (step == "login" || step == "loginFail") {
        Q_EMIT authFailed();
    } else if (step == "logout" && !source.isEmpty()) {
        m_accounts.remove(source);
        Q_EMIT thirdCloudLogout(source);
    }
}

void KThirdCloudIpc::onAfterDisconnect()
{
    // Cleared before the signal, so that receivers of disconnected() already see no accounts.
    m_accounts.clear();
    m_areAccountsKnown = false;
    Q_EMIT disconnected();
}

QString KThirdCloudIpc::sourceOfCachePath(const QString& folder) const
{
    for (auto account = m_accounts.begin(); account != m_accounts.end(); ++account) {
        // An account without a cache path has no folder on this machine that could match.
        if (!account->cachePath.isEmpty() && corvane::isInsideFolder(folder, account->cachePath))
            return account.key();
    }
    return {};
}

bool KThirdCloudIpc::isOtherCloudPath(const QString& path)
{
    // The slash at the end keeps a folder such as "othercloud2" from matching. Paths need forward
    // slashes, or nothing is found.
    return path.contains(krt::dirs::halvaneHome() + "/othercloud/", Qt::CaseInsensitive);
}

#include "moc_KThirdCloudIpc.cpp"
