#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>

#include <memory>

class QLibrary;

// Whether a library is the maker's own.
using LibraryProof = bool (*)(const QString& path);

// The add-on libraries that this process has loaded by name; one registry a process. Each library is loaded
// once and stays until the process clears up, then the last one goes first, unless somebody still holds it.
// One that can't bear to be unloaded is linked with "-z nodelete".
//
//     m_library = KLibraries::holdAddOn("kwords");
//     const auto create = m_library ? m_library->resolve("CreateWords") : nullptr;
class CORVANE_EXPORT KLibraries
{
public:
    // Null once the process has cleared up.
    static KLibraries* getInstance();

    // The process goes on after it has cleared up: another application object begins.
    static void begin();

    // Loads an add-on as load() does, unless it is there, and keeps it for as long as the caller holds it.
    // Null when that fails; the error says why.
    static QSharedPointer<QLibrary> hold(const QString& pluginName, QString* error = nullptr);
    // The same for one that has a plug-in, or a folder among the suite's add-ons, of its own name.
    static QSharedPointer<QLibrary> holdAddOn(const QString& name, QString* error = nullptr);
    // The same for a file that the caller has found. Unless the caller has had it proven, it has to be
    // allowed.
    static QSharedPointer<QLibrary> holdFile(const QString& path, QString* error = nullptr,
                                             bool isProven = false);
    // Settings and downloads are anybody's to write: a library is loaded from there when it came with the
    // suite, or is proven to be the maker's own.
    static bool isAllowed(const QString& path);

    // A library is registered under its file name when one is given, else under the plug-in's name. Both may
    // be paths. They are looked for among the plug-ins first, then in the default folder, which is relative
    // to the suite's library folder.
    bool load(const QString& pluginName, const QString& fileName);
    bool loadPluginByDllName(const QString& pluginName, const QString& fileName,
                             const QString& defaultFolder);

    // Hears of every library that was to be loaded, by its name, and whether it was. On any thread.
    static void setLoadReporter(void (*reporter)(const QString& name, bool isLoaded));
    // Without one, only what came with the suite is allowed.
    static void setProof(LibraryProof proof);

    int count() const;
    QLibrary* item(const QString& name) const;
    // Keeps the library loaded for as long as the caller holds it.
    QSharedPointer<QLibrary> itemref(const QString& name) const;

private:
    KLibraries();
    ~KLibraries();
    QSharedPointer<QLibrary> loadImpl(const QString& pluginName, const QString& fileName,
                                      const QString& defaultFolder, QString* error = nullptr);
    QSharedPointer<QLibrary> loadPath(const QString& name, const QString& path, QString* error);

    struct KLibrariesPrivate;
    std::unique_ptr<KLibrariesPrivate> d;
};

// The path under which KLibraries looks for a plug-in's library.
extern "C" CORVANE_EXPORT void _corvane_getFullPluginPath(const QString& pluginName, QString* fullPath);
