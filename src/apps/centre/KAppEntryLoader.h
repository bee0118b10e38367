#pragma once

#include "apps/centre/KAppDllLoader.h"

// Loads an app and its library, and lets the library create the app's widget. The app's property "entryPoint"
// names the function that the library exports for this:
//
//     extern "C" Q_DECL_EXPORT QWidget* CreateAppWidget(QWidget* parent, const KAppContext& context);
//
// To offer an app of your own, put its library into the folder addons/eggtimer beside the suite's add-ons,
// and a catalogue on an https server whose address is "Url" in the group [Value/AppCentre] of product.ini:
//
//     {"apps": [{"appId": "eggtimer", "plugin": "eggtimer", "name": "Egg timer", "description": "Rings",
//                "entryDll": "libeggtimer.so", "category": "tools", "scenes": ["home"]}],
//      "categories": [{"id": "tools", "name": "Tools"}], "navigation": ["tools"]}
class CORVANE_EXPORT KAppEntryLoader : public KAppDllLoader
{
    Q_OBJECT

public:
    using KAppDllLoader::KAppDllLoader;

    QWidget* createTargetWidget(QWidget* parent, const KAppContext& context) override;
};
