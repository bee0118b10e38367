#pragma once

#include "platform/Export.h"

#include <QStringList>
#include <QVariant>

#include <functional>

// What the skin manager, its lists and its icon themes share: folders of skins, checksums over their files
// and a few switches in the settings. One for the process; it keeps nothing itself.
class CORVANE_EXPORT VuviziSkinUtil
{
public:
    static VuviziSkinUtil& getInstance();

    // Folders in the suite's data folder, and their names in the layout before.
    QString getSkinConfigFolderName() const;
    QString getSkinItemsFolderName() const;
    QString getSkinsFolderName() const;
    QString getOldSkinConfigFolderName() const;
    QString getOldSkinItemsFolderName() const;
    QString getOldSkinsFolderName() const;
    // The folder of the skin lists; created, with the list of the layout before, when it isn't there.
    QString getSkinConfigPath() const;

    // Changes files in that folder. The checksum that is stored for it, without which the lists count as
    // damaged, follows if it was right before. False when other programs keep the folder locked.
    bool changeSkinConfig(const std::function<void(const QString& folder)>& change) const;

    // For whoever holds the folder's lock.
    bool isSkinConfigIntact() const;

    QString getSkinConfigMd5() const;
    void writeSkinConfigMd5(const QString& md5) const;

    // The checksum of a file, or of everything in a folder, in hexadecimal digits. Files named ".zip" and
    // unreadable ones don't count.
    QString getFileMd5(const QString& path, bool recursive, bool log) const;
    QString getMD5(const QStringList& files, bool log) const;
    void scanDir(const QString& dir, QStringList& files, bool recursive) const;
    // Always true in development mode.
    bool isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const;

    // The skin that a user chose, under the skin manager's key.
    QString retrieveSkinNameFromReg(const QString& key) const;
    void saveSkinNameToReg(const QString& key, const QString& skinName) const;

    QVariant getCommonSettingsValue(const QString& key, const QVariant& defaultValue) const;
    bool isFollowSystemTheme() const;
    bool isLightTheme() const;
    bool isProductReleaseVersion() const;

    QString getClientType() const;
    // The product's version without its dots.
    QString getClientVersion() const;
    // The program that applies an icon theme to the desktop.
    QString mavmiscPath() const;

private:
    VuviziSkinUtil() = default;
};
