#pragma once

#include "apps/store/KJsApiNotify.h"

#include <QMap>
#include <QPointer>

#include <functional>

class KJsPluginLoader;

// Where the store's pages meet: their calls go from here to the add-on that answers them, events reach all
// pages of a key, and messages go from page to page. Pages stay their owners'. GUI thread.
class CORVANE_EXPORT KLumioJsApiHost
{
public:
    static KLumioJsApiHost& instance();

    void addApi(KJsApiNotify* page);
    void removeApi(KJsApiNotify* page);
    // The page with which a call came, by the number "notifyId" in its arguments; null once it has gone.
    KJsApiNotify* findApi(quint64 notifyId) const;

    // Without a widget, to all pages of the key, else to those that the widget shows.
    void publishEvent(QWidget* widget, const QString& apiKey, const QString& event, const QVariant& data);
    // Calls the function in the other pages of the sender's key and widget.
    void boardcastCustomMessage(KJsApiNotify* sender, const QString& function, const QString& data);
    // Has the add-on of that key answer, "lumiojsapiservice". The answer also goes to the page's function
    // that the parameters name as "callback".
    QVariant callToPlugin(KJsApiNotify* caller, const QString& pluginKey, const QString& method,
                          const QVariantMap& parameters);
    void foreachNotify(QWidget* widget, const QString& apiKey, std::function<void(KJsApiNotify*)> action);

private:
    KLumioJsApiHost();

    QMap<QString, QPointer<KJsPluginLoader>> m_pluginLoaders;
    QMap<QString, QList<QPointer<KJsApiNotify>>> m_apiNotifies;
};
