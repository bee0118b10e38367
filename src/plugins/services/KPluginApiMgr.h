#pragma once

#include "plugins/instance/IKPluginKeeper.h"

#include <functional>

// Provides pages with the objects of plug-ins, each under its namespace. Owned by the plug-in manager. GUI
// thread only.
class KPluginApiMgr : public QObject
{
    Q_OBJECT

public:
    // Registers a namespace for pages. If `create` is null, createJsObjectProxy() finds the function.
    using Registration = std::function<void(const QString& apiNamespace, IKPluginKeeper::ApiFunction create)>;

    explicit KPluginApiMgr(QObject* parent = nullptr);

    // Returns the manager that was created last, or null if it has been deleted.
    CORVANE_PART_EXPORT static KPluginApiMgr* current();
    // Sets the function that gets all namespaces, including those that were added earlier. Called when the
    // program first uses pages.
    CORVANE_PART_EXPORT static void setRegistration(const Registration& registration);

    // Adds a namespace. If `creator` is null, the object is created when a page first uses it.
    bool addApiNameSpaceToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator);
    // Adds the base plug-in API, which an add-on provides for every page.
    bool addApiNameSpaceToJs();
    void registerBaseApi();

    // Loads the plug-in that declares the namespace. Returns false if there is none or it doesn't provide an
    // object.
    CORVANE_PART_EXPORT bool createJsObjectProxy(const QString& apiNamespace,
                                                 IKPluginKeeper::ApiFunction& create);
};
