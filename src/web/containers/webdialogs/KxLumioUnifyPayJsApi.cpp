/*
 * Receives the purchase page's calls and passes them to the dialog as signals or answers them in
 * the call's context. A timer that starts with the object checks whether the page has reported
 * both that it has loaded and that its script is ready; if not, the dialog is told that time is
 * over. The two reports and the arrival of a page are kept as flags that aren't reset, so an
 * object serves one purchase page.
 */
#include "web/containers/webdialogs/KxLumioUnifyPayJsApi.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

#include <QTimer>

#include <json/json.h>

using namespace std::chrono_literals;

KxLumioUnifyPayJsApi::KxLumioUnifyPayJsApi(KxWebViewContainer* webView, KxLumioUnifyPayDlg* dialog)
    : KxCommonJsApi(webView)
    , m_dialog(dialog)
{
    // The eight seconds count from the creation of this object, before the page is loaded, so a
    // slow browser start uses up part of them.
    QTimer::singleShot(8s, this, &KxLumioUnifyPayJsApi::onTimerNotifyLoadFinish);
}

void KxLumioUnifyPayJsApi::cefInitialize(const QString& address)
{
    m_hasPage = true;
    KxCommonJsApi::cefInitialize(address);
}

void KxLumioUnifyPayJsApi::onTimerNotifyLoadFinish()
{
    // Both reports are needed. A page that has loaded after three seconds but whose script isn't
    // ready after eight still counts as late.
    if (!m_isLoaded || !m_isScriptReady)
        Q_EMIT loadPageTimerOut();
}

const QStringList& KxLumioUnifyPayJsApi::supportedInterfaces()
{
    // The same list answers querySupportInterface() and goes into the data that the dialog
    // injects, so both agree.
    static const QStringList names{"openLumioPage", "common.profile.getProfileInfo"};
    return names;
}

QWidget* KxLumioUnifyPayJsApi::widgetParent()
{
    return m_dialog;
}

corvane::KxCommonWebDialog* KxLumioUnifyPayJsApi::createNewUrlWidget(QWidget* parent, int width, int height,
                                                                     bool modal, bool closeBtn)
{
    // A page opened from this one gets the same kind of dialog, which deletes itself when closed.
    return new KxLumioUnifyPayDlg(parent, width, height, modal, closeBtn, 0);
}

QString KxLumioUnifyPayJsApi::getLocalStoragePath()
{
    const QString folder = krt::dirs::diviveData(false) + "/lumiounifypay";
    platform::makeUserFolder(folder);
    return folder + "/localstorage.db";
}

void KxLumioUnifyPayJsApi::boardcastCustomMessage(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString function = arguments.value("msgProc").toString();
    // The name comes from the page and is checked before it reaches the program. A rejected
    // message is dropped without an error result.
    if (!arguments.isEmpty() && mayNameFunction(function))
        Q_EMIT boardcastCustomMessage(
            function, ConvertJsonHelper::convertVariantToString(arguments.value("msgProcArgs")));
}

void KxLumioUnifyPayJsApi::notifyPageLoadTime(KxWebViewJSContext& context)
{
    const QVariantMap times = parseContextArgs(context);
    // Only the first report with content is passed on. The emptiness test comes first, so an empty
    // call doesn't use up the flag.
    if (!times.isEmpty() && std::exchange(m_isLoadTimePending, false))
        Q_EMIT notifyPageLoadTime(times);
}

void KxLumioUnifyPayJsApi::notifyInfo(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString name = arguments.value("infoname").toString();
    const QString data = arguments.value("data").toString();
    const bool isComplete = !name.isEmpty() && !data.isEmpty();
    context.m_result["errordesc"] = isComplete ? "ok" : "param invalid";
    // The prefix is added unless the page turns it off: "paid" becomes "vipjsapi_paid", and stays
    // "paid" if needprefix is false.
    if (isComplete)
        Q_EMIT notifyInfo(arguments.value("needprefix", true).toBool() ? "vipjsapi_" + name : name, data);
}

void KxLumioUnifyPayJsApi::notifyLoadFinish(KxWebViewJSContext&)
{
    // Doesn't show the page by itself; it only counts when the timer fires.
    m_isLoaded = true;
}

void KxLumioUnifyPayJsApi::notifyWebScriptReady(KxWebViewJSContext&)
{
    m_isScriptReady = true;
    Q_EMIT webScriptReady();
}

void KxLumioUnifyPayJsApi::querySupportInterface(KxWebViewJSContext& context)
{
    setResult(context, QVariant(supportedInterfaces()));
}

void KxLumioUnifyPayJsApi::getMergeConfigRequestInfo(KxWebViewJSContext& context)
{
    QVariantMap information;
    // The configuration was requested with the account's cookies, so a page of another site gets
    // an empty map in the same format.
    if (isMainSite())
        m_dialog->getMergeConfigRequestInfo(information);
    setResult(context, QVariant(JsonHelper::variantMapSerialize(information).trimmed()));
}

#include "moc_KxLumioUnifyPayJsApi.cpp"
