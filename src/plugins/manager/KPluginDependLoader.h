#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

#include <QPointer>

class KPluginDependLoaderPrivate;

// Loads a plug-in after those that it says it waits for. A load goes on when its loader is gone. On the
// manager's thread.
class CORVANE_EXPORT KPluginDependLoader : public QObject
{
    Q_OBJECT

public:
    KPluginDependLoader(QObject* parent, const QString& originPluginName);
    ~KPluginDependLoader() override;

    // Where nothing has to be waited for, the outcome comes from within these calls.
    KPlugin::State loadByAcceptFlowControl(KPlugin::LoadOption option);
    KPlugin::State loadByIgnoreFlowControl(KPlugin::LoadOption option);
    // Once the lists of plug-ins are there: the plug-in isn't loaded any more, and no outcome comes.
    void cancel();
    bool isLoaded() const;
    bool isLoading() const;

    // For later loads.
    void setCallSource(KPlugin::CallSource source, KPlugin::DownloadReason reason);
    void setOriginPluginDllName(const QString& name);

    // Whether its files are on this machine. Both look for them and may load it from there.
    bool checkIsCanLoadInLocal();
    bool checkPluginIsInLocal();
    // Whether it and what it waits for are here or could be had.
    bool isPluginConfiged();

    // Known once a load has begun.
    QStringList getDependPluginList() const;
    QMap<QString, QString> getDependPluginsDirPathMap() const;
    // Empty while unknown.
    QString getOriginPluginDirPath() const;
    QString getOriginPluginDllName() const;
    QString getOriginPluginFullPath() const;

Q_SIGNALS:
    void dependLoadSuccess();
    void dependLoadFailed();
    void dependLoadProgress(double part);

private:
    const QPointer<KPluginDependLoaderPrivate> d; // dies with the parent or after its load
};
