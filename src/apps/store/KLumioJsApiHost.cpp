/*
 * Keeps the open pages in lists by apiKey() and routes events, messages and add-on calls for them.
 * addApi() must register a page before events or messages can reach it; foreachNotify() selects
 * the pages for publishEvent() and boardcastCustomMessage(). The lists hold weak pointers, so a
 * page deleted without removeApi() is skipped instead of called.
 */
#include "apps/store/KLumioJsApiHost.h"

#include "apps/store/KLumioJsServiceLoader.h"
#include "runtime/JsonHelper.h"

#include <QJsonObject>

KLumioJsApiHost& KLumioJsApiHost::instance()
{
    static KLumioJsApiHost host;
    return host;
}

KLumioJsApiHost::KLumioJsApiHost()
    : m_pluginLoaders{{"lumiojsapiservice", &KLumioJsServiceLoader::instance()}}
{}

void KLumioJsApiHost::addApi(KJsApiNotify* page)
{
    if (!page)
        return;
    QList<QPointer<KJsApiNotify>>& pages = m_apiNotifies[page->apiKey()];
    // Deleted pages leave null pointers behind, which are cleared whenever a page with the same
    // key is added.
    pages.removeAll(nullptr);
    if (!pages.contains(page))
        pages << page;
}

void KLumioJsApiHost::removeApi(KJsApiNotify* page)
{
    if (page)
        m_apiNotifies[page->apiKey()].removeOne(page);
}

KJsApiNotify* KLumioJsApiHost::findApi(quint64 notifyId) const
{
    // Compares addresses only, so an id whose page is gone is never dereferenced.
    for (const auto& pages : m_apiNotifies) {
        for (const QPointer<KJsApiNotify>& page : pages) {
            if (page && quint64(quintptr(page.data())) == notifyId)
                return page;
        }
    }
    return nullptr;
}

void KLumioJsApiHost::foreachNotify(QWidget* widget, const QString& apiKey,
                                    std::function<void(KJsApiNotify*)> action)
{
    // Copied, because pages can be opened and closed meanwhile.
    const auto pages = m_apiNotifies.value(apiKey);
    for (const QPointer<KJsApiNotify>& page : pages) {
        if (page && (!widget || page->hostWidget() == widget))
            action(page);
    }
}

void KLumioJsApiHost::publishEvent(QWidget* widget, const QString& apiKey, const QString& event,
                                   const QVariant& data)
{
    foreachNotify(widget, apiKey, [=](KJsApiNotify* page) { page->notifyEvent(event, data); });
}

void KLumioJsApiHost::boardcastCustomMessage(KJsApiNotify* sender, const QString& function,
                                             const QString& data)
{
    if (!sender)
        return;
    foreachNotify(sender->hostWidget(), sender->apiKey(), [=](KJsApiNotify* page) {
        if (page != sender)
            page->callJsFunction(function, data);
    });
}

QVariant KLumioJsApiHost::callToPlugin(KJsApiNotify* caller, const QString& pluginKey, const QString& method,
                                       const QVariantMap& parameters)
{
    KJsPluginLoader* const loader = m_pluginLoaders.value(pluginKey);
    if (!loader)
        return QVariantMap();
    // The add-on can delete the page during the call; the weak pointer then turns null and the
    // callback is left out.
    const QPointer<KJsApiNotify> page(caller);
    QVariantMap arguments = parameters;
    arguments["notifyId"] = quint64(quintptr(caller));
    const QVariant result = loader->onJsCall(method, arguments);
    const QString callback = parameters.value("callback").toString();
    // A result that isn't a JSON object reaches the callback as an empty object, but the return
    // value keeps it unchanged.
    if (page && !callback.isEmpty())
        page->callJsFunction(callback,
                             JsonHelper::convertQJsonToString(QJsonValue::fromVariant(result).toObject()));
    return result;
}
