#pragma once

#include "plugins/instance/KPlugin.h"

#include <QMap>

class KPluginManager;

// Null without a manager.
KPlugin* findPlugin(const QString& name);
// Whether a plug-in can be looked for. At the first start of all its list is still on the way when those of
// the installation are known already.
bool canFindPlugin(const KPluginManager& manager, const QString& name);

// Where the files of a plug-in lie that somebody wants to load, as far as that is known. Looking for them may
// load the plug-in from its copy on this machine.
class PluginFiles
{
public:
    enum Place { Nowhere, Known, Listed, Configured, Installed };

    PluginFiles(const QString& name, const QString& library);

    QString name() const { return m_name; }
    QString library() const { return m_library; }
    QString libraryPath() const { return m_libraryPath; }
    QString folder() const { return m_folder; }

    // From wherever it says where the plug-in is configured, else among the installed ones.
    Place setLibrary(const QString& library);
    // Of a plug-in that has been loaded.
    void setFolder(const QString& folder);

    // A plug-in without a library is there when its folder is.
    bool isPluginWithNoDll() const;
    bool isInstalled();
    // Whether it can be used without a download, and how that is known.
    Place findUsable(uint callSource);
    Place findFolder(uint callSource);
    // The folder without asking the plug-in itself.
    Place findAvailable();
    // Whether it is here or could be had.
    Place findConfigured();

    // The same for one that it depends on, whose folder is remembered.
    static bool isDependencyConfigured(const QString& name, QMap<QString, QString>& folders);

private:
    bool findListed(uint callSource);

    const QString m_name;
    QString m_library;
    QString m_libraryPath;
    QString m_folder;
};
