#pragma once

#include "platform/Export.h"

#include <QObject>

class IRunnerMgr;
class KJSVariant;
class KPluginThreadPoolMgr;

// What a plug-in needs of whoever keeps it. The plug-in manager implements it; a program without one can too.
class CORVANE_EXPORT IKPluginKeeper : public QObject
{
    Q_OBJECT

public:
    // The keeper of all plug-ins of the process; null before there is one and once it is shutting down.
    static IKPluginKeeper* current();
    static void setCurrent(IKPluginKeeper* keeper);

    explicit IKPluginKeeper(QObject* parent = nullptr);
    // Is no longer the current one.
    ~IKPluginKeeper() override;

    // Null when it is shutting down.
    virtual KPluginThreadPoolMgr* getThreadPoolMgr() = 0;

    // What starts plug-ins; null when none has registered. Until loading it has ended, nobody knows.
    virtual IRunnerMgr* getRunnerManager() = 0;
    virtual bool isRunnerLoadFinished() const = 0;

    // The distributer may take over all downloads; it is the instance "kplugindistributer".
    virtual bool isDistributerLoadSuccess() const = 0;
    // An object that a loaded plug-in has registered by name, or null.
    virtual QObject* getPluginInstance(const QString& name) = 0;

    // Makes a plug-in's object for a page.
    using ApiFunction = qint32 (*)(KJSVariant& result, void* context);
    using ApiCreator = ApiFunction (*)();
    // Makes the plug-in's object known to pages under its name space. Without a creator the plug-in is asked
    // for it on first use.
    virtual void registerPluginApiToJs(const QString& apiNamespace, ApiCreator creator) = 0;

Q_SIGNALS:
    void runnerLoadFinished();
};
