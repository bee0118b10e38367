#pragma once

#include "platform/Export.h"

#include <QObject>

class IRunnerMgr;
class KJSVariant;
class KPluginThreadPoolMgr;

// The services that a plug-in needs from its owner. Implemented by the plug-in manager; a program without one
// can implement it too.
class CORVANE_EXPORT IKPluginKeeper : public QObject
{
    Q_OBJECT

public:
    // Returns the keeper of all plug-ins of the process, or null before it is set and while it shuts down.
    static IKPluginKeeper* current();
    static void setCurrent(IKPluginKeeper* keeper);

    explicit IKPluginKeeper(QObject* parent = nullptr);
    // If this is the current keeper, current() returns null from then on.
    ~IKPluginKeeper() override;

    // Returns null while the keeper shuts down.
    virtual KPluginThreadPoolMgr* getThreadPoolMgr() = 0;

    // Returns the object that starts plug-ins, or null if none is registered. It is final once
    // isRunnerLoadFinished() returns true.
    virtual IRunnerMgr* getRunnerManager() = 0;
    // Returns whether the add-on that starts plug-ins has been loaded or couldn't be.
    virtual bool isRunnerLoadFinished() const = 0;

    // Returns whether the distributer is loaded, which is an add-on that can take over all downloads. Its
    // object is registered as "kplugindistributer".
    virtual bool isDistributerLoadSuccess() const = 0;
    // Returns the object that a loaded plug-in has registered under the name, or null if there is none.
    virtual QObject* getPluginInstance(const QString& name) = 0;

    // Creates a plug-in's object for a page.
    using ApiFunction = qint32 (*)(KJSVariant& result, void* context);
    // Returns the function that creates a plug-in's object for pages.
    using ApiCreator = ApiFunction (*)();
    // Makes the plug-in's object available to pages under apiNamespace. If `creator` is null, the plug-in is
    // asked for the object when a page first uses it.
    virtual void registerPluginApiToJs(const QString& apiNamespace, ApiCreator creator) = 0;

Q_SIGNALS:
    void runnerLoadFinished();
};

// Returns the function that creates the add-on's or plug-in's object for pages. Defined by its library.
extern "C" Q_DECL_EXPORT IKPluginKeeper::ApiFunction GetExtensionJsApiObj();
