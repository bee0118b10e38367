#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

class LoaderSequence;

// Loads a plug-in after its dependencies, which the caller sets with setDependPlugin(). Use on the plug-in
// manager's thread.
class CORVANE_EXPORT CORVANE_OWN_NAME KPluginLoader : public QObject
{
    Q_OBJECT

public:
    enum LoadMode { AcceptFlowControl = 0, IgnoreFlowControl = 1 };

    static constexpr uint DownloadReasonUnset = 4294967295;

    KPluginLoader(QObject* parent, const QString& pluginName, const QString& pluginDll);
    ~KPluginLoader() override;

    // Loads the dependencies in their order, then the plug-in. The signal with the result may be emitted
    // before the call returns.
    void load(KPluginLoader::LoadMode mode);
    // Cancels loading the plug-in if it is being loaded itself. While a dependency is being loaded, does
    // nothing.
    void cancel();
    bool isLoaded() const;
    bool isLoading() const;

    // Sets the plug-ins to load first. Does nothing if `plugins` contains no names.
    void setDependPlugin(const QStringList& plugins);
    void setPluginDll(const QString& dll);
    // Sets the caller and the reason that later loads report.
    void setCallSource(uint callSource, uint downloadReason);

    // Returns whether the plug-in's library is on this machine. May load the plug-in from its local copy.
    bool checkIsCanLoadInLocal();
    // Returns whether the plug-in's folder is on this machine. May load the plug-in from its local copy.
    bool checkPluginIsInLocal();
    // Returns whether the plug-in and its dependencies are on this machine or can be downloaded.
    bool isPluginConfiged();
    // Returns the folder that the plug-in is configured or installed in, or an empty string if there is none.
    QString getAvailablePluginPath();

    // Returns the folders of the loaded dependencies, keyed by plug-in.
    QMap<QString, QString> dependPluginsDirPath() const;
    QString pluginDll() const;
    // Returns the path of the plug-in's library, or an empty string if it isn't known yet.
    QString pluginFullPath() const;
    // Returns the plug-in's folder, or an empty string if it isn't known yet.
    QString pluginDirPath() const;

Q_SIGNALS:
    void pluginLoadSuccess();
    void pluginLoadFailed();
    void loadProgress(double part);
    void pluginLoadCancel();

private:
    LoaderSequence* const d; // a child of this object
};
