/*
 * Examines the folder of the listed version, tells whether the copy in it can be used, and can
 * abandon or empty it. Questions such as isValid() run check() once and are then answered from its
 * results until reset() is called. isModified(), modifiedFiles() and localAttribute() don't start
 * a check, so one of the others has to be called before them.
 */
#include "plugins/instance/KPluginPoolStorage.h"

#include "platform/UserFolder.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"

#include <QDir>

#include <algorithm>

KPluginPoolStorage::KPluginPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline)
    : KPluginStorage(attribute)
    , m_setupMode(isSetup)
    , m_online(isOnline)
{}

void KPluginPoolStorage::ensureChecked()
{
    if (!m_checkDone) {
        m_checkDone = true;
        check();
    }
}

void KPluginPoolStorage::check()
{
    m_path = m_setupMode ? versionStoragePath(m_attr.dirName, QString(), true)
                         : versionStoragePath(m_attr.name, m_attr.version, false);
    m_resourcePath = m_setupMode ? installedResourcePath(m_attr.dirName) : m_path;
    // An online plug-in is valid without any folder, and an installed one needs either of its two
    // folders. Only downloaded copies go on to the record.
    m_valid = m_online || (m_setupMode && (QFileInfo(m_path).isDir() || QFileInfo(m_resourcePath).isDir()));
    m_modified = false;
    m_nameMismatch = false;
    m_modifiedFiles.clear();
    if (m_valid || m_setupMode || m_path.isEmpty())
        return;

    platform::makeUserFolder(m_path);
    // Emptied first, so that a record from an earlier check doesn't survive if reading fails.
    m_localAttr = Attribute();
    if (!readAttrPlgFile(m_path, m_localAttr) ||
        !KPluginDistInfo::isAttributeUsable(m_localAttr, true, nullptr))
        return;
    m_nameMismatch = m_localAttr.name != m_attr.name;
    m_valid = !m_nameMismatch && isUntouchedCopy(m_path, m_localAttr, &m_modifiedFiles);
    // clear() removes the files of an abandoned copy but keeps its record, so files missing there
    // don't count as modified.
    m_modified = !m_modifiedFiles.isEmpty() && m_localAttr.abandon.isEmpty();
}

const QString& KPluginPoolStorage::localPath()
{
    ensureChecked();
    return m_path;
}

QString KPluginPoolStorage::resourcePath()
{
    ensureChecked();
    return m_resourcePath;
}

const QString& KPluginPoolStorage::workingPath()
{
    ensureChecked();
    return m_path;
}

bool KPluginPoolStorage::isValid()
{
    ensureChecked();
    return m_valid;
}

bool KPluginPoolStorage::isAbandoned()
{
    ensureChecked();
    return !m_localAttr.abandon.isEmpty();
}

bool KPluginPoolStorage::isInvalid()
{
    ensureChecked();
    return !m_valid;
}

void KPluginPoolStorage::abandon()
{
    ensureChecked();
    m_attr.abandon = "yes";
    m_localAttr.abandon = "yes";
    if (m_online || m_setupMode || m_path.isEmpty())
        return;
    // The record is read first so that its other fields survive when the mark is written.
    Attribute record;
    readAttrPlgFile(m_path, record);
    record.abandon = "yes";
    writeAttrPlgFile(m_path, record);
}

bool KPluginPoolStorage::clear()
{
    ensureChecked();
    // Having nothing to delete counts as success. A path that doesn't contain the plug-in's name
    // is left alone.
    if (m_online || m_setupMode || m_path.isEmpty() || !m_path.contains(m_attr.name) ||
        !QDir(m_path).exists())
        return true;
    // The &= below doesn't short-circuit, so deletion continues after a failure.
    bool isCleared = true;
    for (const QFileInfo& entry :
         QDir(m_path).entryInfoList(QDir::Dirs | QDir::Files | QDir::NoDotAndDotDot | QDir::NoSymLinks)) {
        if (entry.isDir())
            isCleared &= QDir(entry.filePath()).removeRecursively();
        else if (entry.fileName() != AttributeFileName)
            isCleared &= QFile::remove(entry.filePath());
    }
    // These folders are hidden.
    for (const char* name : {UnpackingFolderName, NextCopyFolderName})
        isCleared &= QDir(m_path + '/' + name).removeRecursively();
    return isCleared;
}

void KPluginPoolStorage::reset()
{
    // The old results stay readable until the next check replaces them.
    m_checkDone = false;
}

QString KPluginPoolStorage::lastUrl()
{
    ensureChecked();
    return m_localAttr.last_url;
}

bool KPluginPoolStorage::isModified() const
{
    return m_modified;
}

QStringList KPluginPoolStorage::modifiedFiles() const
{
    return m_modifiedFiles;
}

Attribute KPluginPoolStorage::localAttribute() const
{
    return m_localAttr;
}

bool findOtherLocalVersion(const QString& name, const QString& version)
{
    const QStringList versions = downloadedVersions(name);
    return std::any_of(versions.begin(), versions.end(), [&](const QString& other) {
        // The record is enough, so a version whose files clear() has deleted still counts.
        Attribute record;
        return other != version && readAttrPlgFile(versionStoragePath(name, other, false), record);
    });
}
