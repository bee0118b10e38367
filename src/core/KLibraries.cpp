#include "core/KLibraries.h"

#include "core/PluginFinder.h"
#include "platform/Modules.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/ThreadsAtEnd.h"

#include <QDir>
#include <QFileInfo>
#include <QLibrary>
#include <QMap>
#include <QWeakPointer>

#include <atomic>
#include <mutex>
#include <vector>

namespace {

std::atomic<KLibraries*> registry{nullptr};
std::mutex registryMutex;
bool isOver = false;
std::atomic<void (*)(const QString& name, bool isLoaded)> reportLoad{nullptr};
std::atomic<LibraryProof> proveLibrary{nullptr};

constexpr char LogTag[] = "klibraries";

// Returns the plain name. Callers use the name of a plug-in or of its library file.
QString plainName(const QString& name)
{
    const QFileInfo file(name);
    const QString plugin = file.baseName().mid(3);
    return file.fileName() == krt::getLibFileName(plugin) ? plugin : file.baseName();
}

QString fullPluginPath(const QString& pluginName, const QString& fileName, const QString& defaultFolder)
{
    QString found;
    if (corvane::pluginFinder().findLibrary(plainName(pluginName), fileName, found))
        return found;
    const QString folder = QDir::isRelativePath(defaultFolder)
                               ? QDir(krt::dirs::frameworks()).filePath(defaultFolder)
                               : defaultFolder;
    return QDir::cleanPath(folder + QLatin1Char('/') + (fileName.isEmpty() ? pluginName : fileName));
}

void unloadAndDelete(QLibrary* library)
{
    library->unload();
    delete library;
}

void tellLoaded(const QString& name, bool isLoaded)
{
    if (const auto report = reportLoad.load())
        report(name, isLoaded);
}

} // namespace

struct KLibraries::KLibrariesPrivate
{
    mutable std::mutex mutex;
    QMap<QString, QWeakPointer<QLibrary>> byName;
    std::vector<QSharedPointer<QLibrary>> inLoadOrder;
};

KLibraries::KLibraries()
    : d(std::make_unique<KLibrariesPrivate>())
{}

KLibraries::~KLibraries()
{
    while (!d->inLoadOrder.empty())
        d->inLoadOrder.pop_back();
}

KLibraries* KLibraries::getInstance()
{
    if (KLibraries* const known = registry)
        return known;
    const std::lock_guard lock(registryMutex);
    if (registry || isOver)
        return registry;
    registry = new KLibraries;
    krt::KAtExit::registerAtExit([] {
        KLibraries* ending = nullptr;
        {
            const std::lock_guard end(registryMutex);
            isOver = true;
            ending = registry.exchange(nullptr);
        }
        // Threads that remain may be running functions of any library.
        if (!corvane::areThreadsLeft())
            delete ending;
    });
    return registry;
}

void KLibraries::begin()
{
    const std::lock_guard lock(registryMutex);
    isOver = false;
}

QSharedPointer<QLibrary> KLibraries::hold(const QString& pluginName, QString* error)
{
    KLibraries* const libraries = getInstance();
    return libraries ? libraries->loadImpl(pluginName, QString(), QString(), error) : nullptr;
}

QSharedPointer<QLibrary> KLibraries::holdAddOn(const QString& name, QString* error)
{
    return hold("./addons/" + name + '/' + krt::getLibFileName(name), error);
}

QSharedPointer<QLibrary> KLibraries::holdFile(const QString& path, QString* error, bool isProven)
{
    KLibraries* const libraries = getInstance();
    if (!libraries || path.isEmpty())
        return nullptr;
    if (const auto known = libraries->itemref(path))
        return known;
    if (!isProven && !isAllowed(path)) {
        if (error)
            *error = path + " is none of the suite's libraries";
        KxLoggerLite::writeInfo(LogTag, QStringLiteral("plugin isn't allowed: %1").arg(path));
        return nullptr;
    }
    return libraries->loadPath(path, path, error);
}

void KLibraries::keepForEver(const QSharedPointer<QLibrary>& library)
{
    static auto* const kept = new QList<QSharedPointer<QLibrary>>;
    const std::lock_guard lock(registryMutex);
    if (!kept->contains(library))
        *kept << library;
}

bool KLibraries::isAllowed(const QString& path)
{
    const LibraryProof isGenuine = proveLibrary;
    return krt::dirs::inBlackDownloadDir(path) || (isGenuine && isGenuine(path));
}

bool KLibraries::load(const QString& pluginName, const QString& fileName)
{
    return !loadImpl(pluginName, fileName, QString()).isNull();
}

bool KLibraries::loadPluginByDllName(const QString& pluginName, const QString& fileName,
                                     const QString& defaultFolder)
{
    return !loadImpl(pluginName, fileName, defaultFolder).isNull();
}

void KLibraries::setLoadReporter(void (*reporter)(const QString& name, bool isLoaded))
{
    reportLoad = reporter;
}

void KLibraries::setProof(LibraryProof proof)
{
    proveLibrary = proof;
}

int KLibraries::count() const
{
    std::lock_guard lock(d->mutex);
    return d->byName.size();
}

QLibrary* KLibraries::item(const QString& name) const
{
    return itemref(name).data();
}

QSharedPointer<QLibrary> KLibraries::itemref(const QString& name) const
{
    std::lock_guard lock(d->mutex);
    return d->byName.value(name).toStrongRef();
}

QSharedPointer<QLibrary> KLibraries::loadImpl(const QString& pluginName, const QString& fileName,
                                              const QString& defaultFolder, QString* error)
{
    const QString name = fileName.isEmpty() ? pluginName : fileName;
    if (const auto known = itemref(name)) {
        KxLoggerLite::writeInfo(LogTag, QStringLiteral("plugin has loaded: %1.").arg(plainName(name)));
        return known;
    }
    return loadPath(name, fullPluginPath(pluginName, fileName, defaultFolder), error);
}

QSharedPointer<QLibrary> KLibraries::loadPath(const QString& name, const QString& path, QString* error)
{
    const QString logName = plainName(name);
    KxLoggerLite::writeInfo(LogTag,
                            QStringLiteral("KLibraries load plugin: %1, fullpath: %2").arg(logName, path));
    const QSharedPointer<QLibrary> library(new QLibrary(path), unloadAndDelete);
    if (!platform::loadWithParts(*library)) {
        KxLoggerLite::writeInfo(
            LogTag,
            QStringLiteral("plugin load error: %1, error text: %2").arg(logName, library->errorString()));
        if (error)
            *error = library->errorString();
        tellLoaded(logName, false);
        return nullptr;
    }
    {
        const std::lock_guard lock(d->mutex);
        d->inLoadOrder.push_back(library);
        d->byName.insert(name, library);
    }
    tellLoaded(logName, true);
    return library;
}

void _corvane_getFullPluginPath(const QString& pluginName, QString* fullPath)
{
    if (fullPath)
        *fullPath = fullPluginPath(pluginName, QString(), QString());
}
