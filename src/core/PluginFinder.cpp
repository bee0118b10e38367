#include "core/PluginFinder.h"

#include "platform/krt/pluginconfig.h"

#include <QDir>
#include <QFileInfo>

#include <atomic>

namespace corvane {

namespace {

std::atomic<const PluginFinder*> theFinder{nullptr};

} // namespace

PluginFinder::~PluginFinder() = default;

QString PluginFinder::folder(const QString& name) const
{
    return krt::pluginconfig::getPluginPath(name);
}

bool PluginFinder::findLibrary(const QString&, const QString&, QString&) const
{
    return false;
}

bool PluginFinder::areListed() const
{
    return false;
}

bool PluginFinder::whenListed(QObject*, const std::function<void()>&) const
{
    return false;
}

bool PluginFinder::isLoaded(const QString&) const
{
    return false;
}

QString PluginFinder::version(const QString&) const
{
    return {};
}

QString PluginFinder::load(const QString&, QObject*, const std::function<void()>&) const
{
    return {};
}

QString PluginFinder::file(const QString& name, const QString& fileName) const
{
    const auto fileIn = [&fileName](const QString& folder) {
        const QString path = folder.isEmpty() ? QString() : QDir(folder).filePath(fileName);
        return QFileInfo(path).isFile() ? path : QString();
    };
    QString path = fileIn(load(name));
    if (path.isEmpty())
        path = fileIn(folder(name));
    return path.isEmpty() ? fileIn(krt::pluginconfig::getPluginPath(name)) : path;
}

bool PluginFinder::download(const QString&, QObject*, const std::function<void(qint64, qint64)>&,
                            const std::function<void(bool)>&) const
{
    return false;
}

QObject* PluginFinder::object(const QString&) const
{
    return nullptr;
}

void PluginFinder::run(const QString&, const QVariantMap&) const {}

const PluginFinder& pluginFinder()
{
    static const auto* const installedOnly = new PluginFinder;
    const PluginFinder* const finder = theFinder;
    return finder ? *finder : *installedOnly;
}

void setPluginFinder(const PluginFinder* finder)
{
    theFinder = finder;
}

} // namespace corvane
