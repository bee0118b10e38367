#include "services/cloud/KIpcLoginInfo.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/ciphers/AesEcb.h"
#include "runtime/sharing/KWinSystemMutex.h"
#include "runtime/threads/KThreadPool.h"
#include "services/cloud/CloudFolders.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/LoginRecordFields.h"
#include "services/domains/ServiceDomains.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>

#include <atomic>

namespace {

constexpr int PatienceForChoice = 5000; // in milliseconds

void logProcess(const char* what)
{
    const QString text = QString("%1,pid=%2").arg(what).arg(QCoreApplication::applicationPid());
    KxLoggerLite::writeError("KCachePathMaker", text);
}

// Reads the stored folders, and replaces those that can't be used. Another process creates new ones.
void takeFolders(KZarnIpcLoginCache& record)
{
    const KCachePathMaker& maker = KCachePathMaker::getInstance();
    const QString cache = maker.getUserCacheFileRootPath(record.userID);
    if (maker.checkCacheRootPath(cache)) {
        record.cachePath = QDir::cleanPath(cache);
    } else {
        record.cachePath = maker.fixCacheRootPath(record.userID);
        logProcess("fixCacheRootPath");
    }
    if (krt::product::isWin10VekDriveModeOn()) {
        record.syncFileRootPath = maker.makeDriveSyncFileRootPath(record.userID, record.companyID);
        return;
    }
    const QString sync = maker.getUserSyncFileRootPath(record.userID);
    if (maker.checkSyncFileRootPath(sync)) {
        record.syncFileRootPath = QDir::cleanPath(sync);
    } else {
        record.syncFileRootPath = maker.fixSyncFileRootPath(record.userID, record.userName);
        logProcess("fixSyncFileRootPath");
    }
}

// Creates the folders in the background, because a network drive may never answer.
void createLater(const QStringList& folders)
{
    static std::atomic<bool> isBusy = false;
    if (isBusy.exchange(true))
        return;
    corvane::KThreadPool::globalInstance()->run([folders] {
        for (const QString& folder : folders)
            KCachePathMakerHelper::makeCloudFolder(folder);
        isBusy = false;
    });
}

} // namespace

KIpcLoginInfo& KIpcLoginInfo::getInstance()
{
    static KIpcLoginInfo information;
    return information;
}

QVariantMap KIpcLoginInfo::toVariantMap(const KZarnIpcLoginCache& record)
{
    QVariantMap map;
    visitLoginRecord(record, [&map](const char* name, const auto& field) { map.insert(name, field); });
    return map;
}

void KIpcLoginInfo::makeIpcLoginInfo(KZarnIpcLoginCache& record) const
{
    addValues(record);
    addFolders(record);
}

void KIpcLoginInfo::readIpcLoginInfo(KZarnIpcLoginCache& record) const
{
    addValues(record);
    const KCachePathMaker& maker = KCachePathMaker::getInstance();
    const bool isDrive = krt::product::isWin10VekDriveModeOn();
    const QString root = isDrive ? maker.getPersonalDrivePathByUserId(record.userID)
                                 : maker.getUserSyncFileRootPath(record.userID);
    record.cachePath = maker.getUserCacheFileRootPath(record.userID);
    record.syncFileRootPath = root;
    if (!record.cachePath.isEmpty() && !root.isEmpty()) {
        // Folders that are missing aren't replaced by others, because their disk may be back soon.
        createLater({record.cachePath, root});
        return;
    }
    addFolders(record);
}

void KIpcLoginInfo::addValues(KZarnIpcLoginCache& record) const
{
    record.roamingMode = makeRomaingMode(record.userID);
    record.userInfo = makeUserInfo(record.userID);
    record.encryptVekSid = QString::fromLatin1(makeEncryptVekSid(record.vekKey.toLatin1()));
    record.zarnUrl = makeZarnUrl();
    record.vipUrl = corvane::domainUrl("vip");
    record.vekHomeUrl = makeVekHomeUrl();
}

void KIpcLoginInfo::addFolders(KZarnIpcLoginCache& record) const
{
    const KCachePathMaker& maker = KCachePathMaker::getInstance();
    if (!krt::product::isWin10VekDriveModeOn() ||
        !maker.getPersonalDrivePathByUserId(record.userID).isEmpty()) {
        makeFolders(record);
        return;
    }
    // The first caller chooses a new user's drive. Programs and threads that ask at the same time wait for
    // it, or they would choose others.
    KWinSystemMutex choice("corvane_new_drive");
    choice.lock(PatienceForChoice);
    makeFolders(record);
    maker.setPersonalDriveSyncFileRootPath(record.userID, record.syncFileRootPath);
}

void KIpcLoginInfo::makeFolders(KZarnIpcLoginCache& record) const
{
    static const bool isOneMaker =
        krt::product::getFuncSwitchState("supportUniqueMaker", true, krt::product::KRTRegInfo());
    KWinSystemMutex marker("_CATCHMAKER_MUTEX_KEY_#__");
    if (isOneMaker && !marker.lock(0)) {
        takeFolders(record);
        return;
    }
    record.cachePath = makeCachePath(record.userID);
    record.syncFileRootPath = makeSyncFileRootPath(record.userID, record.userName, record.companyID);
    if (isOneMaker)
        logProcess("make Path");
}

QString KIpcLoginInfo::makeUserInfo(const QString& userId) const
{
    const QByteArray escaped = QJsonDocument(QJsonArray{userId}).toJson(QJsonDocument::Compact);
    return "{\"userid\": " + QString::fromUtf8(escaped.mid(1).chopped(1)) + '}';
}

QByteArray KIpcLoginInfo::makeEncryptVekSid(const QByteArray& session) const
{
    const QString secret = krt::kcmc::value("IpcLoginInfo", "sidSecretKey");
    if (secret.isEmpty()) {
        KxLoggerLite::writeWarning("KIpcLoginInfo",
                                   "the product has no key to encrypt the session, so it isn't shared");
        return {};
    }
    const QByteArray key = QCryptographicHash::hash(secret.toLatin1(), QCryptographicHash::Md5).toHex();
    QByteArray encrypted(int(aesPaddedSize(std::size_t(session.size()))), '\0');
    aesEcbEncryptPadded(key.constData(), session.constData(), encrypted.data(), quint32(session.size()));
    return encrypted.toBase64(QByteArray::Base64UrlEncoding);
}

QString KIpcLoginInfo::makeZarnUrl() const
{
    return corvane::domainUrl(krt::kcmc::value("IpcLoginInfo", "zarnUrlKey"));
}

QString KIpcLoginInfo::makeVekHomeUrl() const
{
    return corvane::domainUrl("home");
}

QString KIpcLoginInfo::makeRomaingMode(const QString& userId) const
{
    return krt::KVEKCloudSettings()
        .value(QString("usercenter/%1/roamingmode").arg(userId), "unknown")
        .toString();
}

QString KIpcLoginInfo::makeCachePath(const QString& userId) const
{
    return KCachePathMaker::getInstance().makeCacheRootPath(userId);
}

QString KIpcLoginInfo::makeSyncFileRootPath(const QString& userId, const QString& userName,
                                            const QString& companyId) const
{
    return KCachePathMaker::getInstance().makeSyncFileRootPath(userId, userName, companyId);
}

QString KIpcLoginInfo::getSyncFileRootPath(const QString& userId) const
{
    return KCachePathMaker::getInstance().getPersonalDrivePathByUserId(userId);
}
