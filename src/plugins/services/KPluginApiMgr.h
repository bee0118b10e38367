#pragma once

#include "plugins/instance/IKPluginKeeper.h"

// Provides pages with the objects of plug-ins, each under its namespace. Owned by the plug-in manager.
class KPluginApiMgr : public QObject
{
    Q_OBJECT

public:
    explicit KPluginApiMgr(QObject* parent = nullptr);

    // Adds a namespace. If creator is null, the object is created when a page first uses it.
    bool addApiNameSpaceToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator);
    // Adds the base plug-in API, which an add-on provides for every page.
    bool addApiNameSpaceToJs();
    void registerBaseApi();

    // Loads the plug-in that declares the namespace. Returns false if there is none or it doesn't provide an
    // object.
    bool createJsObjectProxy(const QString& apiNamespace, IKPluginKeeper::ApiFunction& create);
};
