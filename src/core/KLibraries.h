#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>

#include <memory>

class QLibrary;

// Returns whether a library is verified to be from the suite's maker.
using LibraryProof = bool (*)(const QString& path);

// The registry of the add-on libraries that this process has loaded by name. Each library is loaded once and
// stays loaded until the process unloads all, the last one first, unless other code still holds it. Link a
// library with "-z nodelete" if it must not be unloaded.
//
//     m_library = KLibraries::holdAddOn("kwords");
//     const auto create = m_library ? m_library->resolve("CreateWords") : nullptr;
class CORVANE_EXPORT KLibraries
{
public:
    // Returns the only instance, or null after the process has unloaded its libraries.
    static KLibraries* getInstance();

    // Call if the process creates another application object after it has unloaded its libraries.
    static void begin();

    // Loads an add-on like load(), unless it is already loaded, and keeps it loaded while the returned object
    // exists. If it fails, returns null and sets `error`.
    static QSharedPointer<QLibrary> hold(const QString& pluginName, QString* error = nullptr);
    // Loads an add-on that is in a plug-in, or in a folder among the suite's add-ons, with the same name.
    // Otherwise like hold().
    static QSharedPointer<QLibrary> holdAddOn(const QString& name, QString* error = nullptr);
    // Loads a library file, like hold(). If isProven is false, the file must be allowed, see isAllowed().
    static QSharedPointer<QLibrary> holdFile(const QString& path, QString* error = nullptr,
                                             bool isProven = false);
    // Keeps a library loaded until the process ends, because widgets and connections of an app or plug-in can
    // exist longer than any owner of its library. Thread-safe.
    static void keepForEver(const QSharedPointer<QLibrary>& library);
    // Returns whether a library can be loaded: it is a part of the installed suite, or verified to be from
    // its maker. Settings and downloads could refer to any file.
    static bool isAllowed(const QString& path);

    // Loads a library. It is registered as fileName or, if that is empty, as pluginName. Both can be paths.
    // Searches for it among the plug-ins first, then in the default folder, which is relative to the suite's
    // library folder.
    bool load(const QString& pluginName, const QString& fileName);
    bool loadPluginByDllName(const QString& pluginName, const QString& fileName,
                             const QString& defaultFolder);

    // Sets a function that is called for each library that load() was called for, with its name and whether
    // it was loaded. It must be thread-safe.
    static void setLoadReporter(void (*reporter)(const QString& name, bool isLoaded));
    // Sets the function that verifies libraries. Without one, only those of the installed suite are allowed.
    static void setProof(LibraryProof proof);

    int count() const;
    QLibrary* item(const QString& name) const;
    // Returns the library, which stays loaded while the returned object exists.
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

// Sets fullPath to the path where KLibraries searches for a plug-in's library.
extern "C" CORVANE_EXPORT void _corvane_getFullPluginPath(const QString& pluginName, QString* fullPath);
