#include "assistant/EntryAddOn.h"

#include "core/KLibraries.h"

#include <QLibrary>

namespace corvane::entryaddon {

QObject* object()
{
    return KPluginManager::getPluginInstanceObject(Name);
}

void stopAwaitingObject(QObject* receiver)
{
    if (KPluginManager* const plugins = KPluginManager::getInstance())
        plugins->disconnect(receiver);
}

bool isLoaded()
{
    KLibraries* const libraries = KLibraries::getInstance();
    return libraries && libraries->item(Name);
}

QSharedPointer<QLibrary> load()
{
    KLibraries* const libraries = KLibraries::getInstance();
    const QString folder = QStringLiteral("./addons/%1").arg(Name);
    return libraries && libraries->loadPluginByDllName(Name, Name, folder) ? libraries->itemref(Name)
                                                                           : nullptr;
}

} // namespace corvane::entryaddon
