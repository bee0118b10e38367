/*
 * Finds, loads and waits for one add-on, with the constant Name as its registration name, library
 * key and folder name. isLoaded() asks the library list and object() the plug-in manager, so the
 * two can give different answers.
 */
#include "assistant/EntryAddOn.h"

#include "core/KLibraries.h"
#include "core/PluginFinder.h"

#include <QLibrary>

namespace corvane::entryaddon {

QObject* object()
{
    return KPluginManager::getPluginInstanceObject(Name);
}

void stopAwaitingObject(QObject* receiver)
{
    // Removes all the receiver's connections to the plug-in manager, not just the one that
    // awaitObject() made.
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

void loadWhenListed(QObject* context, QSharedPointer<QLibrary>& library)
{
    // The lambda holds a reference to the caller's member, so `library` must live as long as
    // `context`.
    pluginFinder().whenListed(context, [&library] {
        // The member may have been filled while the callback was waiting.
        if (!library)
            library = load();
    });
}

} // namespace corvane::entryaddon
