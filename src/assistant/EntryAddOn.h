#pragma once

#include "plugins/manager/KPluginManager.h"

#include <QSharedPointer>

class QLibrary;

// The add-on "kcopilotentrylite", which knows the assistant's entries: what people see of them and may do. It
// registers one object with the plug-in manager, whose methods are called by name.
namespace corvane::entryaddon {

constexpr char Name[] = "kcopilotentrylite";

// Null while it isn't registered.
QObject* object();
// Has the receiver's slot hear of every object that plug-ins register, once however often this is called.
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
// Whoever works with its object holds the library. Null when there is none.
QSharedPointer<QLibrary> load();

} // namespace corvane::entryaddon
