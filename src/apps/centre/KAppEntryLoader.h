#pragma once

#include "apps/centre/KAppDllLoader.h"

// Loads an app and its library, and lets the library create the app's widget. The app's property "entryPoint"
// names the function that the library exports for this. By default, that is CreateAppWidget(), which
// "plugins/apps/KAppContext.h" declares.
//
// To offer an app of your own, put its library into the folder lib/corvane/addons/eggtimer where corvane is
// installed, write this catalogue, and offer it with "servers --use --apps catalogue.json". Programs then
// show the app with KAppProxyFrameWidget. The suite's own catalogue is on an https server, whose address is
// "Url" in the group [Value/AppCentre] of the product values.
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
