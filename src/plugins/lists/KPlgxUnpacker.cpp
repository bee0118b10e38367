#include "plugins/lists/KPlgxUnpacker.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/KDES.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KSignature.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/lists/PluginListFile.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/archives/K7z.h"

#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QMetaEnum>
#include <QSaveFile>

#include <memory>
#include <vector>

using namespace KPluginReport;

namespace {

// Reports the error and returns false.
bool failed(const char* stage, ConfigError error)
{
    const QString name = QMetaEnum::fromType<ConfigError>().valueToKey(error);
    KxLoggerLite::writeError("kpluginmgr",
                             QString("KPlgxUnpacker::doRun %1 failed: KPluginReport::%2").arg(stage, name));
    sendPluginsInfo(0, error, {});
    return false;
}

bool packageFailed(ConfigError error)
{
    return failed("EXTRACT_ASSERT", error);
}

bool fileFailed(ConfigError error)
{
    return failed("PLGWRITE_ASSERT", error);
}

// Returns whether something is in the file's place, or its folder can't be changed. If not, a file that can't
// be created now, for example on a full disk, can be created later.
bool isBlocked(const QString& path)
{
    QFileInfo folder(QFileInfo(path).path());
    while (!folder.exists() && !folder.isRoot())
        folder.setFile(folder.path());
    return QFileInfo(path).isDir() || !folder.isDir() || !folder.isWritable();
}

QString listFolder()
{
    return corvane::getPluginDirPath(corvane::PluginFolder_List, false);
}

} // namespace

KPlgxUnpacker::KPlgxUnpacker(const QString& packagePath, const QString& expectedMd5, const QString& index)
    : m_packagePath(packagePath)
    , m_expectedMd5(expectedMd5)
    , m_index(index)
{}

void KPlgxUnpacker::doRun()
{
    const krt::PerfMethodSpan span("KPlgxUnpacker::doRun");
    Files files;
    if (!readPackage(files)) {
        QFile::remove(m_packagePath);
        Q_EMIT unpackFinished(false);
        return;
    }
    const bool hasLists = writeLists(files);
    // Stored even if the package contains lists for other programs only. Otherwise, the next refresh would
    // download the package again.
    if (hasLists && !m_index.isEmpty())
        KPluginListParser::saveIndexFileContent(m_index);
    Q_EMIT unpackFinished(hasLists);
}

bool KPlgxUnpacker::readPackage(Files& files) const
{
    QFile file(m_packagePath);
    if (!file.open(QFile::ReadOnly))
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_OPENPLGX_FAILED);
    QByteArray package = file.readAll();
    if (package.isEmpty())
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_EMPTY_PLGX);
    if (QCryptographicHash::hash(package, QCryptographicHash::Md5).toHex() != m_expectedMd5)
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_MD5_NOTMATCH);
    // Verifies the bytes in memory, because the file could be replaced meanwhile.
    if (!KSignature::verify(package, KSignature::packageKey(), KSignature::PackageLength))
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_VERIFY_FAILED);
    package.chop(KSignature::PackageLength);
    if (!krt::KDES::decrypt(krt::kcmc::value("PluginListCipher", "PackageKey"), package))
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_DECRYPT_FAILED);
    if (!K7z::extractSync(package, &files))
        return packageFailed(PLUGINMGR_CONFIG_UNPACK_EXTRACT_FAILED);
    return true;
}

// Writes the new lists. An invalid list doesn't replace the earlier one. The files are written under
// temporary names first, so that programs always read complete lists, and a full disk leaves the old ones
// unchanged.
bool KPlgxUnpacker::writeLists(const Files& files) const
{
    // Encrypted before any file is open, because this can need the last free file descriptor.
    Files encrypted;
    for (auto file = files.begin(); file != files.end(); ++file) {
        QByteArray list = file.value();
        if (!platform::leadsInside(file.key()) ||
            !KSignature::verify(list, KSignature::packageKey(), KSignature::PackageLength)) {
            fileFailed(PLUGINMGR_CONFIG_UNPACK_VERIFYPLG_FAILED);
            continue;
        }
        list.chop(KSignature::PackageLength);
        if (krt::KDES::encrypt(pluginlist::listKey(), list))
            encrypted.insert(listFolder() + '/' + file.key(), list);
        else
            fileFailed(PLUGINMGR_CONFIG_UNPACK_ENCRYPTPLG_FAILED);
    }
    std::vector<std::unique_ptr<QSaveFile>> lists;
    for (auto file = encrypted.begin(); file != encrypted.end(); ++file) {
        const QString& path = file.key();
        // QSaveFile doesn't replace a write-protected file. If that belongs to another user, it can only be
        // deleted.
        if (QFile::exists(path) && !QFileInfo(path).isWritable() &&
            !QFile::setPermissions(path, QFile::permissions(path) | QFile::WriteOwner))
            QFile::remove(path);
        auto target = std::make_unique<QSaveFile>(path);
        const bool hasFolder = platform::makeUserFolder(QFileInfo(path).absolutePath());
        if (!hasFolder || !target->open(QFile::WriteOnly)) {
            fileFailed(hasFolder ? PLUGINMGR_CONFIG_UNPACK_CREATEPLG_FAILED
                                 : PLUGINMGR_CONFIG_UNPACK_CREATEPLGDIR_FAILED);
            if (!isBlocked(path))
                return false;
            continue;
        }
        if (target->write(*file) != file->size() || !target->flush())
            return fileFailed(PLUGINMGR_CONFIG_UNPACK_WRITEPLG_FAILED);
        lists.push_back(std::move(target));
    }
    for (const auto& list : lists) {
        if (!list->commit())
            return fileFailed(PLUGINMGR_CONFIG_UNPACK_WRITEPLG_FAILED);
        KxLoggerLite::writeWarning("kpluginmgr",
                                   "KPlgxUnpacker::doRun write plg success: " + list->fileName());
    }
    return !lists.empty();
}

#include "moc_KPlgxUnpacker.cpp"
