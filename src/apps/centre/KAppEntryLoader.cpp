/*
 * Creates an app's widget by calling a function that the app's library exports.
 */
#include "apps/centre/KAppEntryLoader.h"

#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppObj.h"

#include <QLibrary>

QWidget* KAppEntryLoader::createTargetWidget(QWidget* parent, const KAppContext& context)
{
    if (!app() || !library())
        return nullptr;
    QString name = app()->getProp("entryPoint", {}).toString();
    if (name.isEmpty())
        name = "CreateAppWidget";
    // The cast takes its type from CreateAppWidget(), so a function named by "entryPoint" must
    // have the same signature. An unknown name gives null.
    const auto create = reinterpret_cast<decltype(&CreateAppWidget)>(library()->resolve(name.toLatin1()));
    return create ? create(parent, context) : nullptr;
}

#include "moc_KAppEntryLoader.cpp"
