#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>

#include <memory>

class QLibrary;

// Finds an add-on's library among the plug-ins; the name of the file is that of the plug-in unless it is
// given. False when it isn't there.
using PluginLibraryFinder = bool (*)(const QString& pluginName, const QString& fileName, QString& fullPath);

// The add-on libraries that this process has loaded by name; one registry a process. Each library is loaded
// once and stays until the process clears up, then the last one goes first. Callers resolve its exports with
// item(name).
class CORVANE_EXPORT KLibraries
{
public:
    // Null once the process has cleared up.
    static KLibraries* getInstance();

    // A library is registered under its file name when one is given, else under the plug-in's name. Both may
    // be paths; they are looked for in the default folder, which counts from the suite's library folder.
    bool load(const QString& pluginName, const QString& fileName);
    bool loadPluginByDllName(const QString& pluginName, const QString& fileName,
                             const QString& defaultFolder);

    // Asked before the default folder is looked at. The plug-in manager sets it.
    static void setPluginFinder(PluginLibraryFinder finder);

    int count() const;
    QLibrary* item(const QString& name) const;
    // Keeps the library loaded for as long as the caller holds it.
    QSharedPointer<QLibrary> itemref(const QString& name) const;

private:
    KLibraries();
    ~KLibraries();
    bool loadImpl(const QString& pluginName, const QString& fileName, const QString& defaultFolder);

    struct KLibrariesPrivate;
    std::unique_ptr<KLibrariesPrivate> d;
};

// The path under which KLibraries looks for a plug-in's library.
extern "C" CORVANE_EXPORT void _corvane_getFullPluginPath(const QString& pluginName, QString* fullPath);
