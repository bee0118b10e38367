#pragma once

#include "apps/centre/KAppDllLoader.h"

// Also has the app's library make the app's widget. The library exports a function for it, whose name stands
// in the app's property "entryPoint":
//
//     extern "C" Q_DECL_EXPORT QWidget* CreateAppWidget(QWidget* parent, const KAppContext& context);
class CORVANE_EXPORT KAppEntryLoader : public KAppDllLoader
{
    Q_OBJECT

public:
    using KAppDllLoader::KAppDllLoader;

    QWidget* createTargetWidget(QWidget* parent, const KAppContext& context) override;
};
