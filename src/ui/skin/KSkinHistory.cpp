/*
 * Keeps one list of skin names for each user and host in the stored settings, the newest first and
 * without duplicates. Each change builds the whole list and writes it back with setSkinValue().
 * The functions for the current user only fill in the user and the host. Details of downloaded
 * skins are kept apart in an INI file, where a skin's group is removed once addSkinHistory() has
 * pushed its name off the end of a list.
 */
#include "ui/skin/KSkinPrivate.h"

#include "platform/PathInside.h"
#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <QFileInfo>
#include <QSettings>

// The skins that a user has chosen recently, and the list of downloaded skins.

namespace {

constexpr int LongestHistory = 10;

QString historyKey(const QString& userFolder, const QString& host)
{
    return userFolder + '/' + host + "/history";
}

void changeSkinList(const std::function<void(QSettings&)>& change)
{
    const bool isDone = VuviziSkinUtil::getInstance().changeSkinConfig([&change](const QString& folder) {
        QSettings list(folder + "/pluginskinconfig.ini", QSettings::IniFormat);
        list.setIniCodec("UTF-8");
        change(list);
    });
    if (!isDone)
        NuvoSkin::writeLog("the list of skins is locked by another program and was not changed", true);
}

} // namespace

void KSkin::addSkinHistory(const QString& userId, const QString& host, const QString& skinName)
{
    // Names also come from web pages, and are used as folder names.
    if (!skinName.isEmpty() && !platform::isPlainFileName(skinName))
        return;
    QStringList history = getSkinHistory(userId, host);
    // Taken out first, so that a skin that is chosen again moves to the front and the list doesn't
    // grow.
    history.removeAll(skinName);
    history.prepend(skinName);
    // With ten other names stored, the new one makes eleven: mid(10) holds the oldest, and ten
    // remain. qMin() keeps the iterator within a shorter list.
    QStringList forgotten = history.mid(LongestHistory);
    history.erase(history.begin() + qMin(LongestHistory, history.size()), history.end());
    setSkinValue(historyKey(getUserFolderName(userId), host), history, userId);

    forgotten.removeAll(QString()); // QSettings would remove everything
    if (forgotten.isEmpty())
        return;
    changeSkinList([&forgotten](QSettings& list) {
        for (const QString& name : qAsConst(forgotten))
            list.remove(name);
    });
}

void KSkin::addCurrentUserSkinHistory(const QString& skinName)
{
    addSkinHistory(d->userId, diviveInfo().hostId, skinName);
}

QStringList KSkin::getSkinHistory(const QString& userId, const QString& host) const
{
    return getSkinValue(historyKey(getUserFolderName(userId), host)).toStringList();
}

QStringList KSkin::getCurrentUserSkinHistory() const
{
    return getSkinHistory(d->userId, diviveInfo().hostId);
}

void KSkin::removeSkinHistory(const QString& userId, const QString& host, const QString& skinName)
{
    QStringList history = getSkinHistory(userId, host);
    history.removeAll(skinName);
    setSkinValue(historyKey(getUserFolderName(userId), host), history, userId);
}

void KSkin::removeCurrentUserSkinHistory(const QString& skinName)
{
    removeSkinHistory(d->userId, diviveInfo().hostId, skinName);
}

void KSkin::clearSkinHistory(const QString& userId, const QString& host)
{
    // The skin that was used last remains as the only entry.
    setSkinValue(historyKey(getUserFolderName(userId), host), QStringList(getLastUsingSkin(userId, host)),
                 userId);
}

void KSkin::clearCurrentUserSkinHistory()
{
    clearSkinHistory(d->userId, diviveInfo().hostId);
}

void KSkin::writePluginSkinInfoData(KCompendSkinInfo* info)
{
    if (!info || !platform::isPlainFileName(info->name))
        return;
    changeSkinList([info](QSettings& list) {
        // The group has the skin's name, which is the key that addSkinHistory() removes later.
        list.beginGroup(info->name);
        list.setValue("md5", info->md5);
        list.setValue("limit", info->limit);
        list.setValue("skinId", info->skinId);
    });
}
