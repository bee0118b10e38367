#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

#include <functional>

class QObject;

namespace corvane {

// Finds this program's plug-ins on this machine. The plug-in manager registers its own implementation; before
// that, the base class is used, which knows only what was installed with the suite.
class CORVANE_EXPORT PluginFinder
{
public:
    virtual ~PluginFinder();

    // Returns the folder of the plug-in's copy on this machine, or an empty string if there is none. Loads no
    // plug-in. Thread-safe.
    virtual QString folder(const QString& name) const;
    // Finds a library that may be loaded in the plug-in's folder. An empty fileName means the plug-in's name.
    // If there is none, returns false and leaves `path` unchanged. Thread-safe.
    virtual bool findLibrary(const QString& name, const QString& fileName, QString& path) const;

    // Returns whether the lists of plug-ins have been read. GUI thread only.
    virtual bool areListed() const;
    // Calls `function` when the lists of plug-ins are complete, immediately if they are, unless `context` has
    // been deleted. Returns false if the program can't use plug-ins. GUI thread only.
    virtual bool whenListed(QObject* context, const std::function<void()>& function) const;
    // Returns whether the plug-in is loaded. Always false outside the GUI thread.
    virtual bool isLoaded(const QString& name) const;
    // Returns the plug-in's listed version. Always an empty string outside the GUI thread.
    virtual QString version(const QString& name) const;

    // Loads the plug-in's copy on this machine and returns its folder. If there is none, returns an empty
    // string and begins a download; `loaded` is called when that succeeds, unless `context` has been deleted.
    // Outside the GUI thread, nothing is loaded.
    virtual QString load(const QString& name, QObject* context = nullptr,
                         const std::function<void()>& loaded = {}) const;

    // Returns the path of a file of the plug-in: in the copy that load() returns, else in the newest copy,
    // else in the copy that was installed with the suite. If none of them has the file, returns an empty
    // string.
    QString file(const QString& name, const QString& fileName) const;

    // Loads the plug-in because the user requests it, and downloads it if necessary. Returns false if the
    // lists of plug-ins don't contain it or haven't been read. Otherwise, the event loop calls `progress`
    // with numbers of bytes and at last `ended`, unless `context` has been deleted. GUI thread only.
    virtual bool download(const QString& name, QObject* context,
                          const std::function<void(qint64 total, qint64 received)>& progress,
                          const std::function<void(bool isLoaded)>& ended) const;
    // Returns the object that the loaded plug-in has registered under its name, or null if there is none.
    virtual QObject* object(const QString& name) const;
    // Runs the plug-in with these parameters. If the lists of plug-ins aren't complete or the plug-in is
    // being started with other parameters, waits for that without blocking. GUI thread only.
    virtual void run(const QString& name, const QVariantMap& parameters) const;
};

// Returns the registered finder. Thread-safe.
CORVANE_EXPORT const PluginFinder& pluginFinder();
// Sets the finder. Doesn't take ownership of it: it must exist until the process ends. Null restores the base
// class.
CORVANE_EXPORT void setPluginFinder(const PluginFinder* finder);

} // namespace corvane
