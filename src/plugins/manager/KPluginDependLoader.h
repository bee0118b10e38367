#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

#include <QPointer>

class KPluginDependLoaderPrivate;

// Loads a plug-in after the plug-ins that it declares as its dependencies. A load continues if the loader is
// deleted. Use on the plug-in manager's thread.
class CORVANE_EXPORT KPluginDependLoader : public QObject
{
    Q_OBJECT

public:
    KPluginDependLoader(QObject* parent, const QString& originPluginName);
    ~KPluginDependLoader() override;

    // Loads the plug-in, unless a server asks to postpone downloads. The signal with the result may be
    // emitted before the call returns.
    KPlugin::State loadByAcceptFlowControl(KPlugin::LoadOption option);
    // Loads the plug-in even if a server asks to postpone downloads. The signal with the result may be
    // emitted before the call returns.
    KPlugin::State loadByIgnoreFlowControl(KPlugin::LoadOption option);
    // Cancels loading the plug-in itself; its dependencies are still loaded. No signal with a result is
    // emitted. Does nothing until the plug-in lists have been read.
    void cancel();
    bool isLoaded() const;
    bool isLoading() const;

    // Sets the caller and the reason that later loads report.
    void setCallSource(KPlugin::CallSource source, KPlugin::DownloadReason reason);
    void setOriginPluginDllName(const QString& name);

    // Returns whether the plug-in's library is on this machine. May load the plug-in from its local copy.
    bool checkIsCanLoadInLocal();
    // Returns whether the plug-in's folder is on this machine. May load the plug-in from its local copy.
    bool checkPluginIsInLocal();
    // Returns whether the plug-in and its dependencies are on this machine or can be downloaded.
    bool isPluginConfiged();

    // Returns the plug-ins that are loaded before this one. Empty until a load has begun.
    QStringList getDependPluginList() const;
    // Returns the folders of the dependencies, keyed by plug-in. Empty until a load has begun.
    QMap<QString, QString> getDependPluginsDirPathMap() const;
    // Returns the plug-in's folder, or an empty string if it isn't known yet.
    QString getOriginPluginDirPath() const;
    // Returns the name of the plug-in's library.
    QString getOriginPluginDllName() const;
    // Returns the path of the plug-in's library, or an empty string if it isn't known yet.
    QString getOriginPluginFullPath() const;

Q_SIGNALS:
    void dependLoadSuccess();
    void dependLoadFailed();
    void dependLoadProgress(double part);

private:
    const QPointer<KPluginDependLoaderPrivate> d; // deleted with the parent or after its load
};
