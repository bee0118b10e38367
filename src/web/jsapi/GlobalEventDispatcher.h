#pragma once

#include <QMultiMap>
#include <QObject>
#include <QPointer>

class KxJSApiGlobalEventHandler;

// Sends global events to the pages of this process that listen to them. Owned by the application object.
// GUI thread only.
class GlobalEventDispatcher : public QObject
{
    Q_OBJECT

public:
    // Returns the dispatcher, or null without an application object.
    static GlobalEventDispatcher* instance();

    // Adds a handler for the event. Returns false if it has been added before.
    bool addHandler(const QString& eventName, KxJSApiGlobalEventHandler* handler);
    // Removes a handler for the event and returns the number of removed entries. If `handler` is null,
    // removes the deleted handlers.
    int removeHandler(const QString& eventName, const QPointer<KxJSApiGlobalEventHandler>& handler);
    void removeHandlerEverywhere(KxJSApiGlobalEventHandler* handler);

    // Sends the event to the pages on a later turn of the event loop.
    void notify(const QString& eventName, const QString& data);

private:
    explicit GlobalEventDispatcher(QObject* parent);

    QMultiMap<QString, QPointer<KxJSApiGlobalEventHandler>> m_handlers;
};
