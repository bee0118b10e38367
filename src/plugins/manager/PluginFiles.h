#pragma once

#include "plugins/instance/KPlugin.h"

#include <QMap>

class KPluginManager;

// Returns the plug-in, or null if it isn't known or there is no plug-in manager.
CORVANE_EXPORT KPlugin* findPlugin(const QString& name);
// Returns whether findPlugin() can find the plug-in. At a program's first start, the installed plug-ins are
// known before the downloaded list is available.
bool canFindPlugin(const KPluginManager& manager, const QString& name);

// Finds the files of a plug-in that a caller wants to load. Searching may load the plug-in from its copy on
// this machine.
class PluginFiles
{
public:
    enum Place { Nowhere, Known, Listed, Configured, Installed };

    PluginFiles(const QString& name, const QString& library);

    QString name() const { return m_name; }
    QString library() const { return m_library; }
    QString libraryPath() const { return m_libraryPath; }
    QString folder() const { return m_folder; }

    // Sets the library's name and finds it in the plug-in's configured folder, or else among the installed
    // plug-ins.
    Place setLibrary(const QString& library);
    // Sets the folder of a plug-in that has been loaded.
    void setFolder(const QString& folder);

    // Returns whether the plug-in consists of a folder without a library.
    bool isPluginWithNoDll() const;
    bool isInstalled();
    // Returns whether the plug-in's library can be used without a download, and how it was found.
    Place findUsable(uint callSource);
    // Returns whether the plug-in's folder can be used without a download, and how it was found.
    Place findFolder(uint callSource);
    // Finds the configured or installed folder without loading the plug-in.
    Place findAvailable();
    // Returns whether the plug-in is on this machine or can be downloaded, and how it was found.
    Place findConfigured();

    // Returns whether a dependency is on this machine or can be downloaded. If it is installed, stores its
    // folder in `folders`.
    static bool isDependencyConfigured(const QString& name, QMap<QString, QString>& folders);

private:
    bool findListed(uint callSource);

    const QString m_name;
    QString m_library;
    QString m_libraryPath;
    QString m_folder;
};
