#include "ui/skin/KSkinPrivate.h"

#include "core/IKPlatformAPIProxy.h"
#include "platform/Settings.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "ui/skin/VuviziSkinUtil.h"

// The user whose skin is shown, and the last skin of each user.

namespace {

const QString RecordPrefix = QStringLiteral("vekoffice/common/kskin/");

QString folderNameOf(const QString& userId)
{
    return userId.isEmpty() ? QStringLiteral("default") : userId;
}

QString lastSkinKey(const QString& userId, const QString& host)
{
    return folderNameOf(userId) + '/' + host + "/lastSkin";
}

platform::Settings cloudSettings(const NuvrDiviveInfo& suite)
{
    return platform::Settings(QSettings::UserScope, suite.settingsOrganization, "VEKCloud");
}

bool isZarnAutoLogin(const NuvrDiviveInfo& suite)
{
    const QVariant value = NuvoSkin::isSkinCenterV1()
                               ? cloudSettings(suite).value("autologin", 0)
                               : krt::kcc::flushRead("vekoffice/common/accountsdk/autologin", 0);
    return value.toInt() != 0;
}

} // namespace

void KSkin::switchUserId(const QString& userId)
{
    if (userId == d->userId) {
        writeLog(QString("switchUserId, userId:%1 no changed").arg(userId));
        return;
    }
    writeLog(QString("switchUserId, userId:%1").arg(userId));
    d->userId = userId;
    onAfterSwitchUserId(userId);
    // A change of the skin has already notified the other programs.
    if (!getLastSkinSwitchResult())
        informOthersLater(
            QString("recalled for initiative global Inform. Same skinName:%1 after switching userId:%2")
                .arg(getSkinInfo().name, userId));
}

void KSkin::onAfterSwitchUserId(const QString& userId)
{
    showSkinOf(userId);
}

void KSkin::showSkinOf(const QString& userId)
{
    QString skinName = getLastUsingSkin(userId, diviveInfo().hostId);
    if (skinName.isEmpty())
        skinName = d->defaultSkinName;
    if (skinName == d->defaultSkinName && getPlatformAPIProxy()->isDarkAppearance())
        skinName = getDefaultDarkSkinName();
    switchSkin(skinName, false);
}

QString KSkin::getUserId() const
{
    return d->userId;
}

QString KSkin::userName() const
{
    return folderNameOf(d->userId);
}

QString KSkin::getUserFolderName(const QString& userId) const
{
    return folderNameOf(userId);
}

QString KSkin::getLastSkinUsingUserId()
{
    return localCachedUserId(true);
}

QString KSkin::adjustedRestoreUserId(const QString& userId) const
{
    return isZarnAutoLogin(diviveInfo()) ? userId : QString();
}

// Returns the user who signed in last, if the skin depends on the account.
QString KSkin::localCachedUserId(bool adjust) const
{
    const krt::PerfMethodSpan span("KSkin::localCachedUserId");
    if (!krt::kcmc::support("CommonSkinFollowAccount"))
        return QString();
    const QString userId = cloudSettings(diviveInfo()).value("userinfo/userId").toString();
    return adjust ? adjustedRestoreUserId(userId) : userId;
}

QString KSkin::getLastUsingSkin(const QString& userId, const QString& host)
{
    if (forcedUsingDefaultSkin())
        return QString();

    const QString key = lastSkinKey(userId, host);
    const auto lookUp = [&] {
        const QString stored = getSkinValue(key).toString();
        return stored.isEmpty() ? retrieveLastSkinNameFromReg(key) : stored;
    };
    QString skinName;
    if (isUseSkinCache()) {
        const QPair<QString, QString> cacheKey(userId, host);
        if (!d->lastSkins.contains(cacheKey))
            d->lastSkins.insert(cacheKey, lookUp());
        skinName = d->lastSkins.value(cacheKey);
        writeLog(QString("getLastUsingSkin, contains cacheKey:%1, skinName:%2").arg(userId + host, skinName));
    } else {
        skinName = lookUp();
        writeLog(
            QString("getLastUsingSkin, not use SkinCache, skinName:%1, userId:%2").arg(skinName, userId));
    }
    const bool isWithdrawn = isPromotionalSkinName(skinName) && !krt::kcmc::support("PromotionalSkin");
    return isWithdrawn || !isAvailableSkinName(skinName) ? QString() : skinName;
}

QString KSkin::retrieveLastSkinNameFromReg(const QString& key)
{
    const QString stored = VuviziSkinUtil::getInstance().retrieveSkinNameFromReg(key);
    const QString skinName = isAvailableSkinName(stored) ? stored : QString();
    d->isLastSkinFromReg = !skinName.isEmpty();
    writeLog(QString("%1, lastSkinName isEmpty, userId: %2, key: %3 retrieveSkinNameFromReg-skinName: %4")
                 .arg("KSkin::retrieveLastSkinNameFromReg", d->userId, key, stored));
    return skinName;
}

void KSkin::setUserUsingSkin(const QString& userId, const QString& skinName, const QString& host) const
{
    const QPair<QString, QString> cacheKey(userId, host);
    const auto cached = d->lastSkins.constFind(cacheKey);
    if (isUseSkinCache() && cached != d->lastSkins.constEnd() && *cached == skinName) {
        writeLog(QString("setUserUsingSkin, cacheSkin equals to skinName:%1").arg(skinName));
        return;
    }
    const QString key = lastSkinKey(userId, host);
    setSkinValue(key, skinName, userId);
    VuviziSkinUtil::getInstance().saveSkinNameToReg(key, skinName);
    if (isUseSkinCache()) {
        d->lastSkins.insert(cacheKey, skinName);
        writeLog(QString("setUserUsingSkin, cacheKey:%1, skinName:%2").arg(userId + host, skinName));
    } else {
        writeLog(QString("setUserUsingSkin, cache not used, skinName:%1").arg(skinName));
    }
}

void KSkin::setUserUsingSkin(const QString& userId, const QString& skinName, const QStringList& hosts) const
{
    for (const QString& host : hosts)
        setUserUsingSkin(userId, skinName, host);
}

QVariant KSkin::getSkinValue(const QString& key) const
{
    return krt::kcc::flushRead(RecordPrefix + key);
}

void KSkin::setSkinValue(const QString& key, const QVariant& value, const QString& userId) const
{
    const QString fullKey = RecordPrefix + key;
    if (getSkinValue(key) == value) {
        writeLog(QString("setSkinValue, userId skin not changed, userId: %1, key:%2, skinName:%3")
                     .arg(userId, fullKey, value.toStringList().join(';')));
        return;
    }
    krt::kcc::flushWrite(fullKey, value, {}, [userId](bool ok, const QString& name, const QVariant& written) {
        writeLog(QString("setSkinValue::flushWrite-userid: %1, key: %2, value: %3, ret: %4, configviewer "
                         "callback return")
                     .arg(userId, name, written.toStringList().join(';'), QString::number(int(ok))));
    });
}

bool KSkin::isLastSkinNameFromReg() const
{
    return d->isLastSkinFromReg;
}

bool KSkin::isAvailableSkinName(const QString& skinName) const
{
    constexpr int firstYearOfAnyName = 2023;
    static const QStringList names = {"2018white", "2018white_dark", "2019dark", "2019greeny",
                                      "2020platinum"};
    return names.contains(skinName) || skinName.leftRef(4).toInt() >= firstYearOfAnyName;
}

bool KSkin::isDeprecatedSkinName(const QString& skinName) const
{
    return skinName == QLatin1String("2013") || skinName == QLatin1String("2013blue");
}

bool KSkin::isPromotionalSkinName(const QString& skinName)
{
    return skinName.endsWith("_ip", Qt::CaseInsensitive);
}

bool KSkin::isForcedUsingDefaultSkin() const
{
    return forcedUsingDefaultSkin();
}

bool KSkin::forcedUsingDefaultSkin() const
{
    static const bool isForced =
        VuviziSkinUtil::getInstance().getCommonSettingsValue("forcedUsingDefaultSkin", false).toBool();
    return isForced;
}

bool KSkin::isUseSkinCache() const
{
    return true;
}
