#include "ClassEvents.h"

#include "Core.h"

#include "web/engine/KJSONValue.h"

#include <algorithm>

namespace {

template<typename List, typename Condition>
void removeIf(List& list, Condition condition)
{
    list.erase(std::remove_if(list.begin(), list.end(), condition), list.end());
}

} // namespace

void ClassEvents::forgetGonePages()
{
    removeIf(m_listeners, [](const Listener& listener) { return !listener.page; });
}

HRESULT ClassEvents::AddListener(const JSContextEnv& caller, const QString& event, const KJSVariant& callback)
{
    forgetGonePages();
    QObject* const page = m_core.GetPage(caller);
    if (!page || event.isEmpty() || !m_core.IsPageFunction(caller, callback))
        return E_INVALIDARG;
    // While native code has a function of the page, it is always the same object.
    const bool isKnown = std::any_of(m_listeners.begin(), m_listeners.end(), [&](const Listener& listener) {
        return listener.event == event && listener.callback.object == callback.object;
    });
    if (!isKnown)
        m_listeners.push_back({page, caller, event, callback});
    return S_OK;
}

HRESULT ClassEvents::RemoveListener(const JSContextEnv& caller, const QString& event,
                                    const KJSVariant& callback)
{
    const bool isForAll = callback.type == VT_EMPTY || callback.type == VT_NULL;
    const QObject* const page = m_core.GetPage(caller);
    removeIf(m_listeners, [&](const Listener& listener) {
        return !listener.page || (listener.page == page && listener.event == event &&
                                  (isForAll || listener.callback.object == callback.object));
    });
    return S_OK;
}

HRESULT ClassEvents::Dispatch(const JSContextEnv& scope, const QString& event, const KJSVariantList& data)
{
    forgetGonePages();
    const QObject* const page = m_core.GetPage(scope);
    for (const Listener& listener : std::vector<Listener>(m_listeners)) {
        if (listener.event == event && (scope.browserId < 0 || listener.page == page))
            m_core.CallFunction(listener.caller, listener.callback, data);
    }
    return S_OK;
}

HRESULT ClassEvents::GetEvents(const JSContextEnv& caller, KJSVariant* result)
{
    if (!result)
        return E_POINTER;
    std::map<QString, int> counts;
    const QObject* const page = m_core.GetPage(caller);
    for (const Listener& listener : m_listeners) {
        if (page && listener.page == page)
            ++counts[listener.event];
    }
    IJSONValue* events = nullptr;
    KJSONValue::Create(&events);
    for (const auto& [event, count] : counts)
        events->SetValue(event, jsValue(VT_I4, &VARIANT::int32, count));
    *result = KJSVariant();
    result->type = VT_UNKNOWN;
    result->object = events;
    return S_OK;
}
