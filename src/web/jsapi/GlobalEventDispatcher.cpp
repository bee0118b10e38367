#include "web/jsapi/GlobalEventDispatcher.h"

#include "web/jsapi/KxJSApiGlobalEventHandler.h"

#include <QCoreApplication>
#include <QVariant>

namespace {

constexpr char Property[] = "_GlobalEventDispatcher_kxglobaleventhandler_";

} // namespace

GlobalEventDispatcher::GlobalEventDispatcher(QObject* parent)
    : QObject(parent)
{}

GlobalEventDispatcher* GlobalEventDispatcher::instance()
{
    QCoreApplication* const application = QCoreApplication::instance();
    if (!application)
        return nullptr;
    auto* dispatcher =
        qobject_cast<GlobalEventDispatcher*>(application->property(Property).value<QObject*>());
    if (!dispatcher) {
        dispatcher = new GlobalEventDispatcher(application);
        application->setProperty(Property, QVariant::fromValue<QObject*>(dispatcher));
    }
    return dispatcher;
}

bool GlobalEventDispatcher::addHandler(const QString& eventName, KxJSApiGlobalEventHandler* handler)
{
    if (m_handlers.contains(eventName, handler))
        return false;
    m_handlers.insert(eventName, handler);
    return true;
}

int GlobalEventDispatcher::removeHandler(const QString& eventName,
                                         const QPointer<KxJSApiGlobalEventHandler>& handler)
{
    return m_handlers.remove(eventName, handler);
}

void GlobalEventDispatcher::removeHandlerEverywhere(KxJSApiGlobalEventHandler* handler)
{
    for (const QString& event : m_handlers.uniqueKeys())
        m_handlers.remove(event, handler);
}

void GlobalEventDispatcher::notify(const QString& eventName, const QString& data)
{
    for (const auto& handler : m_handlers.values(eventName)) {
        if (handler)
            QMetaObject::invokeMethod(handler, "onNotify", Qt::QueuedConnection, Q_ARG(QString, eventName),
                                      Q_ARG(QString, data));
    }
    removeHandler(eventName, nullptr);
}

#include "moc_GlobalEventDispatcher.cpp"
