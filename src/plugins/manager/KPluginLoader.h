#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

class LoaderSequence;

// Loads a plug-in after others that the caller names, in that order. On the manager's thread.
class CORVANE_EXPORT KPluginLoader : public QObject
{
    Q_OBJECT

public:
    enum LoadMode { AcceptFlowControl = 0, IgnoreFlowControl = 1 };

    static constexpr uint DownloadReasonUnset = 4294967295;

    KPluginLoader(QObject* parent, const QString& pluginName, const QString& pluginDll);
    ~KPluginLoader() override;

    // Where nothing has to be waited for, the outcome comes from within this call.
    void load(KPluginLoader::LoadMode mode);
    // Only a plug-in that is being loaded itself; what it needs is loaded all the same, and it after that.
    void cancel();
    bool isLoaded() const;
    bool isLoading() const;

    // A list without names changes nothing.
    void setDependPlugin(const QStringList& plugins);
    void setPluginDll(const QString& dll);
    // For later loads.
    void setCallSource(uint callSource, uint downloadReason);

    // Whether its files are on this machine. Both look for them and may load it from there.
    bool checkIsCanLoadInLocal();
    bool checkPluginIsInLocal();
    // Whether it and what it needs are here or could be had.
    bool isPluginConfiged();
    // Where it is configured or installed, else empty.
    QString getAvailablePluginPath();

    // Empty while unknown.
    QMap<QString, QString> dependPluginsDirPath() const;
    QString pluginDll() const;
    QString pluginFullPath() const;
    QString pluginDirPath() const;

Q_SIGNALS:
    void pluginLoadSuccess();
    void pluginLoadFailed();
    void loadProgress(double part);
    void pluginLoadCancel();

private:
    LoaderSequence* const d; // a child
};
