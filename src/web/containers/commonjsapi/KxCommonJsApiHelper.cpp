#include "web/containers/commonjsapi/KxCommonJsApiHelper.h"

#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"

namespace corvane {

KxCommonJsApiHelper::KxCommonJsApiHelper() = default;
KxCommonJsApiHelper::~KxCommonJsApiHelper() = default;
KxCommonJsApiHelper::KxCommonJsApiHelper(const KxCommonJsApiHelper&) = default;
KxCommonJsApiHelper& KxCommonJsApiHelper::operator=(const KxCommonJsApiHelper&) = default;

void KxCommonJsApiHelper::addApi(KxCommonJsApi* api)
{
    if (std::find(m_apis.begin(), m_apis.end(), api) == m_apis.end())
        m_apis.emplace_back(api);
}

void KxCommonJsApiHelper::removeApi(KxCommonJsApi* api)
{
    const auto found = std::find(m_apis.begin(), m_apis.end(), api);
    if (found != m_apis.end())
        m_apis.erase(found);
}

int KxCommonJsApiHelper::count() const
{
    return int(m_apis.size());
}

KxCommonJsApi* KxCommonJsApiHelper::item(int index) const
{
    return index >= 0 && index < count() ? m_apis[std::size_t(index)].data() : nullptr;
}

void KxCommonJsApiHelper::boardcastCustomMessage(KxCommonJsApi* sender, KxWebViewJSContext& context)
{
    const QVariantMap arguments = sender->parseContextArgs(context);
    const QString function = arguments.value("msgProc").toString();
    if (arguments.isEmpty() || !sender->mayNameFunction(function))
        return;
    const QString text = ConvertJsonHelper::convertVariantToString(arguments.value("msgProcArgs"));
    for (const QPointer<KxCommonJsApi>& api : m_apis) {
        if (api && api != sender)
            api->onCallBackToJs(function, text);
    }
}

} // namespace corvane
