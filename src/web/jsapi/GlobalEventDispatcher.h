#pragma once

#include <QMultiMap>
#include <QObject>
#include <QPointer>

class KxJSApiGlobalEventHandler;

// Knows which pages of this process wait for which global events. The application object owns it. GUI thread.
class GlobalEventDispatcher : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static GlobalEventDispatcher* instance();

    // False when it is there already.
    bool addHandler(const QString& eventName, KxJSApiGlobalEventHandler* handler);
    // A null pointer stands for those that are gone.
    int removeHandler(const QString& eventName, const QPointer<KxJSApiGlobalEventHandler>& handler);
    void removeHandlerEverywhere(KxJSApiGlobalEventHandler* handler);

    // Pages hear of it on a later turn of the event loop.
    void notify(const QString& eventName, const QString& data);

private:
    explicit GlobalEventDispatcher(QObject* parent);

    QMultiMap<QString, QPointer<KxJSApiGlobalEventHandler>> m_handlers;
};
