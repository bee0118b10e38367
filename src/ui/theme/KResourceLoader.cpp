#include "ui/theme/KResourceLoader.h"

#include "core/KCoreApplication.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "runtime/KCacheFileManager.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QHash>
#include <QPair>
#include <QResource>
#include <QSet>
#include <QVector>

namespace {

// A pack's file name and its folder.
using Pack = QPair<QString, QString>;

struct PackFile
{
    QString path;
    QString mountRoot;
    // The bytes that were registered, for a file that comes from the merged cache.
    const uchar* data = nullptr;
};

// The files that loaders with a duplication check have registered, for the whole process.
QSet<QString>& filesOfTheProcess()
{
    static QSet<QString> files;
    return files;
}

QVector<PackFile> filesOfPack(const Pack& pack)
{
    const auto& [name, root] = pack;
    QVector<PackFile> files;
    if (name.isEmpty())
        return files;
    // Qt finds mounted resources at the root too, so the ones that belong there come first.
    if (!root.isEmpty())
        files.append({root + '/' + name, QString()});
    for (const QString& language : krt::i18n::languages(1, true)) {
        const QString folder = root.isEmpty() ? krt::dirs::language(language) : root + '/' + language;
        if (!folder.isEmpty() && QDir(folder).exists())
            files.append({folder + '/' + name, "/mui/" + language});
    }
    return files;
}

KCacheFileManager* cacheFileManager()
{
    const auto* application = qobject_cast<KCoreApplication*>(QCoreApplication::instance());
    return application ? application->getCacheFileManager() : nullptr;
}

bool registerFile(PackFile& file)
{
    KCacheFileManager* cache = cacheFileManager();
    if (!cache || !KCacheFileManager::isEnableMerge(file.path, true))
        return QResource::registerResource(file.path, file.mountRoot);
    file.data = reinterpret_cast<const uchar*>(cache->getFileCache(file.path).data);
    return file.data && QResource::registerResource(file.data, file.mountRoot);
}

bool unregisterFile(const PackFile& file)
{
    return file.data ? QResource::unregisterResource(file.data, file.mountRoot)
                     : QResource::unregisterResource(file.path, file.mountRoot);
}

void logResult(const QString& what, const PackFile& file, bool ok)
{
    const QString line = what + " res: key=%1, root=%2, ok=%3.";
    KxLoggerLite::writeInfo(L"vuvizi",
                            line.arg(file.path, file.mountRoot, QString::number(int(ok))).toStdWString());
}

} // namespace

class KResourceLoader::Private
{
public:
    bool registerPack(const Pack& pack);
    void unregisterPack(const Pack& pack);
    void unregisterAll();

    QHash<Pack, QVector<PackFile>> registeredPacks;
    QSet<QString> loadedFiles;
    QVector<Pack> pendingPacks;
    bool building = false;
    bool duplicationCheck = false;
};

bool KResourceLoader::Private::registerPack(const Pack& pack)
{
    const krt::PerfMethodSpan span("KResourceLoader::registerRes");
    bool anyRegistered = false;
    for (PackFile& file : filesOfPack(pack)) {
        if (duplicationCheck && filesOfTheProcess().contains(file.path))
            continue;
        const bool ok = registerFile(file);
        logResult("Reg", file, ok);
        if (!ok)
            continue;
        anyRegistered = true;
        registeredPacks[pack].append(file);
        loadedFiles.insert(file.path);
        if (duplicationCheck)
            filesOfTheProcess().insert(file.path);
    }
    return anyRegistered;
}

// Forgets the files too: Qt counts registrations, and a second withdrawal would take another loader's.
void KResourceLoader::Private::unregisterPack(const Pack& pack)
{
    const krt::PerfMethodSpan span("KResourceLoader::unregisterRes");
    for (const PackFile& file : registeredPacks.take(pack)) {
        const bool ok = unregisterFile(file);
        logResult("Unreg", file, ok);
        loadedFiles.remove(file.path);
        if (!ok) {
            const QString line =
                "Unable to unregister resource of `%1`, but it was removed from `m_loadedRcc`.";
            KxLoggerLite::writeWarning(L"vuvizi", line.arg(file.path).toStdWString());
        } else if (duplicationCheck) {
            filesOfTheProcess().remove(file.path);
        }
    }
}

void KResourceLoader::Private::unregisterAll()
{
    for (const Pack& pack : registeredPacks.keys())
        unregisterPack(pack);
}

IKResourceLoader::~IKResourceLoader() = default;

KResourceLoader::KResourceLoader(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    const krt::PerfMethodSpan span("KResourceLoader::KResourceLoader");
    krt::i18n::initMuiResource();
}

// Packs stay registered without their loader, but not those whose bytes end with the application's cache.
KResourceLoader::~KResourceLoader()
{
    for (const QVector<PackFile>& files : qAsConst(d->registeredPacks)) {
        for (const PackFile& file : files) {
            if (file.data)
                unregisterFile(file);
        }
    }
}

bool KResourceLoader::addResource(const QString& pack, const QString& root)
{
    if (pack.isEmpty() && root.isEmpty())
        return false;
    if (!d->building)
        return d->registerPack({pack, root});
    if (!d->pendingPacks.contains({pack, root}))
        d->pendingPacks.append({pack, root});
    return true;
}

void KResourceLoader::removeResource(const QString& pack, const QString& root)
{
    if (d->building)
        d->pendingPacks.removeAll({pack, root});
    else
        d->unregisterPack({pack, root});
}

bool KResourceLoader::isHasResource(const QString& pack, const QString& root)
{
    const QVector<PackFile> files = filesOfPack({pack, root});
    return std::any_of(files.begin(), files.end(),
                       [this](const PackFile& file) { return d->loadedFiles.contains(file.path); });
}

void KResourceLoader::term()
{
    d->unregisterAll();
}

void KResourceLoader::setResourceBuilding(bool building)
{
    d->building = building;
}

void KResourceLoader::setResourceDuplicationCheck(bool check)
{
    d->duplicationCheck = check;
}

void KResourceLoader::refreshResource()
{
    const krt::PerfMethodSpan span("KResourceLoader::refreshStyleResource");
    d->unregisterAll();
    for (const Pack& pack : qAsConst(d->pendingPacks))
        d->registerPack(pack);
    d->pendingPacks.clear();
}

#include "moc_KResourceLoader.cpp"
