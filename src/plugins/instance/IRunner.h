#pragma once

#include "platform/Export.h"

#include <QVariantMap>

class KPlugin;

// A running plug-in, which its runner passes to KPlugin::setRunner(). Owned by the runner. The plug-in's
// library creates it in CreateRunner(), which is declared below.
//
// While you develop, "servers --use --plugin libgreeting.so --for notes" publishes the library for a program
// named "notes". To run it without servers, copy it to lib/corvane/addons/greeting in the installation, and
// list it in the product values, ~/.config/corvane/product.ini:
//
//     [Value/SkipSetupPluginVerifier]
//     notes=greeting:dll
//
// Then call KPluginManager::getInstance()->runPlugin("greeting", {}).
class CORVANE_EXPORT IRunner
{
public:
    virtual ~IRunner() = default;
    // Called when a program runs the plug-in again. `parameters` are the new ones.
    virtual void invoke(const QVariantMap& parameters) = 0;
};

// Defined by the library of each plug-in. Returns null if the plug-in can't run.
extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin* plugin);
