#pragma once

#include "plugins/manager/KPluginManager.h"

#include <QSharedPointer>

class QLibrary;

// The add-on "kcopilotentrylite", which determines the visibility and the functions of the assistant's
// entries. It registers one object with the plug-in manager, whose methods are called by name.
namespace corvane::entryaddon {

constexpr char Name[] = "kcopilotentrylite";

// Returns the add-on's object, or null if it isn't registered yet.
QObject* object();
// Calls the receiver's slot for every object that plug-ins register. Repeated calls have no effect.
template<class Receiver>
void awaitObject(Receiver* receiver, void (Receiver::*slot)(const QString& pluginName),
                 Qt::ConnectionType type = Qt::AutoConnection)
{
    if (KPluginManager* const plugins = KPluginManager::getInstance()) {
        QObject::connect(plugins, &KPluginManager::pluginInstanceObjectRegisted, receiver, slot,
                         Qt::ConnectionType(type | Qt::UniqueConnection));
    }
}

void stopAwaitingObject(QObject* receiver);

bool isLoaded();
// Loads the library, or returns null if there is none. Keep the result while you use its object.
QSharedPointer<QLibrary> load();
// Loads the library into a member of `context` when the lists of plug-ins are complete, immediately if they
// are.
void loadWhenListed(QObject* context, QSharedPointer<QLibrary>& library);

} // namespace corvane::entryaddon
