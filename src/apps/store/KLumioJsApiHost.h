#pragma once

#include "apps/store/KJsApiNotify.h"

#include <QMap>
#include <QPointer>

#include <functional>

class KJsPluginLoader;

// Connects the store's pages. Passes their calls to the add-on that handles them, sends events to all pages
// with the same key, and passes messages from page to page. Doesn't take ownership of pages. GUI thread only.
class CORVANE_EXPORT KLumioJsApiHost
{
public:
    static KLumioJsApiHost& instance();

    void addApi(KJsApiNotify* page);
    void removeApi(KJsApiNotify* page);
    // Returns the page that has made a call, or null if it has been deleted. notifyId is in the call's
    // arguments.
    KJsApiNotify* findApi(quint64 notifyId) const;

    // Sends an event to the pages with the key in `widget`, or to all pages with the key if `widget` is null.
    void publishEvent(QWidget* widget, const QString& apiKey, const QString& event, const QVariant& data);
    // Calls a function in the other pages that have the same key and widget as `sender`.
    void boardcastCustomMessage(KJsApiNotify* sender, const QString& function, const QString& data);
    // Calls a method of the add-on with the key "lumiojsapiservice" and returns the result. Also passes the
    // result to the page's function that "callback" in `parameters` names.
    QVariant callToPlugin(KJsApiNotify* caller, const QString& pluginKey, const QString& method,
                          const QVariantMap& parameters);
    void foreachNotify(QWidget* widget, const QString& apiKey, std::function<void(KJsApiNotify*)> action);

private:
    KLumioJsApiHost();

    QMap<QString, QPointer<KJsPluginLoader>> m_pluginLoaders;
    QMap<QString, QList<QPointer<KJsApiNotify>>> m_apiNotifies;
};
