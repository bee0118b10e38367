#include "web/containers/webwidget/KJsApiTraceInfo.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "web/containers/KxWebViewContainer.h"

KJsApiTraceInfo::KJsApiTraceInfo(KxWebViewContainer* container, const QString& viewId, QObject* parent)
    : QObject(parent)
    , m_container(container)
    , m_viewId(viewId)
{}

KJsApiTraceInfo::~KJsApiTraceInfo() = default;

void KJsApiTraceInfo::onLoadFinished()
{
    report(Success);
}

void KJsApiTraceInfo::onLoadTimeout()
{
    report(Timeout);
}

void KJsApiTraceInfo::onLoadError(const QString& url, int errorCode, const QString& errorText)
{
    report(Error, url, errorCode, errorText);
}

void KJsApiTraceInfo::report(Type type, const QString& url, int errorCode, const QString& errorText)
{
    if (!m_container)
        return;
    const QVariantMap trace = m_container->getBrowserTraceInfo();
    const auto number = [&trace](const char* key) { return QString::number(trace.value(key).toLongLong()); };
    // Only one of 1000 successful loads is reported, but every failure.
    const int oneIn = type == Success ? 1000 : 1;
    const char* const types[] = {"load_success", "load_timeout", "load_error"};
    corvane::UsageValues values{
        {"event_version", "1.0"},
        {"view_id", m_viewId},
        {"main_url", platform::addressForLog(m_container->getMainFrameNavigateUrl())},
        {"is_cold_boot", trace.value("coldboot").toString()},
        {"is_load_cef_dll", trace.value("loadcefdll").toString()},
        {"create_browser_ts", number("c_cb_ts")},
        {"create_browser_finish_ts", number("c_cbf_ts")},
        {"loading_state_change_ts", number("c_l_ts")},
        {"render_view_ready_ts", number("c_l_rd_ts")},
        {"main_frame_load_finish_ts", number("c_lf_ts")},
        {"create_browser_time", number("c_cb")},
        {"render_view_ready_time", number("c_l_rd")},
        {"main_frame_load_finish_time", number("c_l")},
        {"event_type", types[type]},
        {"send_probability", QString::number(oneIn)},
    };
    if (type == Error) {
        values["error_url"] = platform::addressForLog(url);
        values["error_code"] = QString::number(errorCode);
        values["error_message"] = errorText;
    }
    corvane::postUsageEvent("corvane_kcefview_webviewevents", values, oneIn);
}
