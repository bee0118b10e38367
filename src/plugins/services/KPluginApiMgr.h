#pragma once

#include "plugins/instance/IKPluginKeeper.h"

// Gives pages the objects that plug-ins bring, each under its name space. The plug-in manager owns it.
class KPluginApiMgr : public QObject
{
    Q_OBJECT

public:
    explicit KPluginApiMgr(QObject* parent = nullptr);

    // Without a creator the object is looked for when a page first asks for it.
    bool addApiNameSpaceToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator);
    // What every page gets, from an add-on.
    bool addApiNameSpaceToJs();
    void registerBaseApi();

    // Loads the plug-in that declares the name space. False when there is none or it brings no object.
    bool createJsObjectProxy(const QString& apiNamespace, IKPluginKeeper::ApiFunction& create);
};
