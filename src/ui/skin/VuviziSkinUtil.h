#pragma once

#include "platform/Export.h"

#include <QStringList>
#include <QVariant>

#include <functional>

// Functions that the skin manager, the skin lists and the icon themes share: folders of skins, checksums and
// settings. The only instance has no state.
class CORVANE_EXPORT VuviziSkinUtil
{
public:
    static VuviziSkinUtil& getInstance();

public: // Names of folders in the suite's data folder. "Old" stands for the previous layout.
    QString getSkinConfigFolderName() const;
    QString getSkinItemsFolderName() const;
    QString getSkinsFolderName() const;
    QString getOldSkinConfigFolderName() const;
    QString getOldSkinItemsFolderName() const;
    QString getOldSkinsFolderName() const;
    // Returns the folder of the skin lists. Creates it if necessary, with a copy of the list from the folder
    // of an earlier version.
    QString getSkinConfigPath() const;

    // Calls `change` to modify files in the folder of the skin lists, and updates the folder's stored
    // checksum if it was correct before. Returns false if other programs have locked the folder.
    bool changeSkinConfig(const std::function<void(const QString& folder)>& change) const;

    // Returns whether the folder's checksum is correct. Call only while holding the folder's lock.
    bool isSkinConfigIntact() const;

    QString getSkinConfigMd5() const;
    void writeSkinConfigMd5(const QString& md5) const;

    // Returns the checksum of a file, or of all files in a folder, in hexadecimal digits. Ignores files named
    // ".zip" and unreadable ones.
    QString getFileMd5(const QString& path, bool recursive, bool log) const;
    QString getMD5(const QStringList& files, bool log) const;
    void scanDir(const QString& dir, QStringList& files, bool recursive) const;
    // Returns whether the checksum is correct. Always returns true in development mode.
    bool isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const;

    // Returns the skin that a user has chosen. key identifies the user and the application family.
    QString retrieveSkinNameFromReg(const QString& key) const;
    void saveSkinNameToReg(const QString& key, const QString& skinName) const;

    QVariant getCommonSettingsValue(const QString& key, const QVariant& defaultValue) const;
    bool isFollowSystemTheme() const;
    bool isLightTheme() const;
    bool isProductReleaseVersion() const;

    QString getClientType() const;
    // Returns the product's version without dots.
    QString getClientVersion() const;
    // Returns the path of the program that applies an icon theme to the desktop.
    QString mavmiscPath() const;

private:
    VuviziSkinUtil() = default;
};
