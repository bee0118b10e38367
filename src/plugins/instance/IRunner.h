#pragma once

#include "platform/Export.h"

#include <QVariantMap>

// A running plug-in, which its runner passes to KPlugin::setRunner(). Owned by the runner. The plug-in's
// library exports the function that creates it:
//
//     extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin* plugin);
//
// To run a library from the folder addons/greeting in a program named "notes" while you develop, list it in
// the product values, ~/.config/corvane/product.ini:
//
//     [Value/SkipSetupPluginVerifier]
//     notes=greeting:dll
//
// Then call KPluginManager::getInstance()->runPlugin("greeting", {}).
class CORVANE_EXPORT IRunner
{
public:
    virtual ~IRunner() = default;
    // Called when a program runs the plug-in again. parameters are the new ones.
    virtual void invoke(const QVariantMap& parameters) = 0;
};
