#include "core/KLibraries.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"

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
std::atomic<PluginLibraryFinder> findInPlugins{nullptr};

void log(const QString& message)
{
    KxLoggerLite::writeInfo(L"klibraries", message.toStdWString());
}

QString fullPluginPath(const QString& pluginName, const QString& fileName, const QString& defaultFolder)
{
    QString found;
    if (const PluginLibraryFinder find = findInPlugins; find && find(pluginName, fileName, found))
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
    static const bool created = [] {
        registry = new KLibraries;
        krt::KAtExit::registerAtExit([] { delete registry.exchange(nullptr); });
        return true;
    }();
    Q_UNUSED(created)
    return registry;
}

bool KLibraries::load(const QString& pluginName, const QString& fileName)
{
    return loadImpl(pluginName, fileName, QString());
}

bool KLibraries::loadPluginByDllName(const QString& pluginName, const QString& fileName,
                                     const QString& defaultFolder)
{
    return loadImpl(pluginName, fileName, defaultFolder);
}

void KLibraries::setPluginFinder(PluginLibraryFinder finder)
{
    findInPlugins = finder;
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

bool KLibraries::loadImpl(const QString& pluginName, const QString& fileName, const QString& defaultFolder)
{
    const QString name = fileName.isEmpty() ? pluginName : fileName;
    const QString logName = QFileInfo(name).baseName();
    if (item(name)) {
        log(QStringLiteral("plugin has loaded: %1.").arg(logName));
        return true;
    }

    const QString path = fullPluginPath(pluginName, fileName, defaultFolder);
    log(QStringLiteral("KLibraries load plugin: %1, fullpath: %2").arg(logName, path));
    const QSharedPointer<QLibrary> library(new QLibrary(path), unloadAndDelete);
    if (!library->load()) {
        log(QStringLiteral("plugin load error: %1, error text: %2").arg(logName, library->errorString()));
        return false;
    }

    std::lock_guard lock(d->mutex);
    d->inLoadOrder.push_back(library);
    d->byName.insert(name, library);
    return true;
}

void _corvane_getFullPluginPath(const QString& pluginName, QString* fullPath)
{
    if (fullPath)
        *fullPath = fullPluginPath(pluginName, QString(), QString());
}
