/*
 * Takes the calls of a page as JSON text, finds the handler and the slot that each one names, and
 * sends the result to the callback that the page has given. A request is queued with the page that
 * was loaded when it arrived, parsed into a context and checked against the page's rights before
 * its slot runs. Handlers answer at once by changing the context's result, or later through
 * publishResult(). The calling page and the call's age are shared state, set just while a call is
 * handled or answered, and handlers can delete this object meanwhile.
 */
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include "platform/AddressForLog.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/CallbackScript.h"
#include "web/bridge/dispatch/ChosenPaths.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/dispatch/PageTurns.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiEventHandler.h"
#include "web/jsapi/KxJSApiGlobalEventHandler.h"
#include "web/jsapi/KxJSApiWebNotifyHandler.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QRegularExpression>
#include <QUrl>

#include <json/json.h>

#include <optional>

namespace {

// Finds only slots with exactly this parameter, including inherited ones. A page therefore can't
// reach other slots, such as deleteLater().
bool hasMethod(const QObject* handler, const QString& method)
{
    const QByteArray signature = method.toLatin1() + "(KxWebViewJSContext&)";
    return handler->metaObject()->indexOfSlot(signature) >= 0;
}

// Writes a warning into the log. Requests can contain passwords and sessions, so at most their method is
// logged.
void warn(const char* problem, const QString& method = QString())
{
    const QString text = QStringLiteral("KxWebViewAsynJSObject::queueJSAsynCall %1, method=%2")
                             .arg(QLatin1String(problem), method);
    KxLoggerLite::writeWarning("kwebview", text);
}

KxWebViewSecurityLevel levelOf(const QUrl& page)
{
    return corvane::isTrustedPage(page) ? KxWebViewSecurity_Own : KxWebViewSecurity_Foreign;
}

// Returns the callback that the request names, without reading the whole request.
QString findCallback(const QString& request)
{
    // Looks only at a short piece from the first "callback" on, so the cost of searching stays
    // small. The result is empty if no such member follows there, and then publishResult() sends
    // nothing.
    constexpr int LongestMember = 250;
    static const QRegularExpression member(R"(^"callback"\s*:\s*"([\w.$]*))");
    const int place = request.indexOf("\"callback\"");
    // The expression is anchored to the start of the piece. It takes characters up to the first
    // that can't be in a dotted name.
    return place < 0 ? QString() : member.match(request.mid(place, LongestMember)).captured(1);
}

// Writes the duration of a call into the log.
class CallTimer
{
public:
    CallTimer(KxWebViewJsApiRunner* view, const QUrl& page, const QString& method)
    {
        // Without a started timer, the destructor writes nothing.
        if (!view || !KWebViewDebugFlag::IsEnableRecordJsapiPerf())
            return;
        const QString appId = view->getAppID();
        const QString address = platform::addressForLog(page);
        if (appId.isEmpty() || address.isEmpty())
            return;
        m_call = appId + ',' + address + ',' + method + ',';
        m_time.start();
    }
    ~CallTimer()
    {
        if (m_time.isValid())
            KxLoggerLite::writeInfo("kwebview", m_call + QString::number(m_time.elapsed()) + "ms");
    }
    CallTimer(const CallTimer&) = delete;
    CallTimer& operator=(const CallTimer&) = delete;

private:
    QString m_call;
    QElapsedTimer m_time;
};

} // namespace

struct KxWebViewAsynJSObject::Private
{
    // Becomes null when the view is deleted, so each use must check it.
    QPointer<KxWebViewJsApiRunner> webView;
    ChosenPaths chosenPaths;
    std::optional<BrowserInfo> browserInfo;
    // If set, replaces the level that follows from the addresses of the pages.
    std::optional<KxWebViewSecurityLevel> securityLevel;
    // Apply just to functions without a dot in their name.
    std::vector<corvane::PageRule> rules;
    int keptCalls = 0; // that wait while the user is asked another question
    // The page whose call is being handled. The view can show another page by then.
    QUrl callingPage;
    qint64 callAge = 0; // the time in milliseconds since the call whose result is being returned, or 0
};

KxWebViewAsynJSObject::KxWebViewAsynJSObject(QObject* parent, KxWebViewJsApiRunner* webView)
    : KxWebViewJSApiHandler(parent, this)
    , d(std::make_unique<Private>())
{
    d->webView = webView;
}

// Defined here because Private is complete only in this file.
KxWebViewAsynJSObject::~KxWebViewAsynJSObject() = default;

void KxWebViewAsynJSObject::initHandlers()
{
    corvane::PageNamespace::createAll(this);
    KxWebViewJSApiHandler::initHandlers();
}

// Returns null if there is no such handler or if it has another type.
KxJSApiEventHandler* KxWebViewAsynJSObject::eventHandler()
{
    return qobject_cast<KxJSApiEventHandler*>(findHandler("common.event.").second);
}

KxJSApiGlobalEventHandler* KxWebViewAsynJSObject::globalEventHandler()
{
    return qobject_cast<KxJSApiGlobalEventHandler*>(findHandler("common.globalevent.").second);
}

KxJSApiWebNotifyHandler* KxWebViewAsynJSObject::webNotifyHandler()
{
    return qobject_cast<KxJSApiWebNotifyHandler*>(findHandler("common.webnotify.").second);
}

KxWebViewJsApiRunner* KxWebViewAsynJSObject::webViewContainer() const
{
    return d->webView;
}

void KxWebViewAsynJSObject::setWebViewContainer(KxWebViewJsApiRunner* webView)
{
    d->webView = webView;
}

QUrl KxWebViewAsynJSObject::loadedPage() const
{
    return d->webView ? d->webView->getMainFrameLoadedUrl() : QUrl();
}

void KxWebViewAsynJSObject::fromJSAsynCall(const QString& request)
{
    queueRequest(request, false);
}

void KxWebViewAsynJSObject::fromJSAsynCallBase64(const QString& request)
{
    // A page that sends its call in Base64 gets the result in Base64 too.
    queueRequest(QString::fromUtf8(QByteArray::fromBase64(request.toUtf8())), true);
}

void KxWebViewAsynJSObject::jsAsynCall(const QString& request)
{
    fromJSAsynCall(request);
}

void KxWebViewAsynJSObject::queueRequest(const QString& request, bool isResultBase64)
{
    // Taken now, because the view can load another page before the queued call runs, and the call
    // must keep the rights of the page that made it.
    const QUrl page = loadedPage();
    const auto answer = [=] { handleFor(page, [=] { queueJSAsynCall(request, isResultBase64); }); };
    // Calls of the program's own pages run without waiting. Others take turns if there is a
    // PageTurns object, and a call that it doesn't accept is refused without being parsed.
    const auto answerInTurn = [=, isOwn = getSecurityLevel() <= KxWebViewSecurity_Own] {
        corvane::PageTurns* const turns = corvane::PageTurns::instance();
        if (isOwn || !turns)
            answer();
        else if (!turns->run(this, request.size() + corvane::limits::CallSize, answer))
            handleFor(page, [=] { refuseUnread(request, isResultBase64); });
    };
    // Queued, so the page's script continues before the call is handled. Qt drops the call if this
    // object is deleted first.
    QMetaObject::invokeMethod(this, answerInTurn, Qt::QueuedConnection);
}

// Handles a call of the page, which can delete this object.
void KxWebViewAsynJSObject::handleFor(const QUrl& page, const std::function<void()>& handle)
{
    // A handler can run an event loop in which further calls arrive. Each call therefore restores
    // the page of the one around it, unless this object is gone.
    const QPointer<KxWebViewAsynJSObject> self(this);
    const QUrl outerPage = std::exchange(d->callingPage, page);
    handle();
    if (self)
        d->callingPage = outerPage;
}

void KxWebViewAsynJSObject::repeatCall(const KxWebViewJSContext& context)
{
    // The user may have left the page while the call was kept. Then nobody could get the result,
    // so the function must not run either.
    if (!context.mayAnswer(loadedPage()))
        return;
    // A copy, since handling changes the context. The rights are checked again from the start, so
    // the call can also be kept once more.
    KxWebViewJSContext call(context);
    const QString method = call.getValue("method", QString()).toString().trimmed();
    handleFor(call.page(), [&] { handleMethod(method, call, true); });
}

// Answers a request that is too long with an error.
void KxWebViewAsynJSObject::refuseUnread(const QString& request, bool isResultBase64)
{
    warn("input json too long");
    KxWebViewJSContext context;
    context.setIsResultBase64(isResultBase64);
    context.setPage(callingPage());
    // Gives the context just the callback, so that the error can be sent although the request
    // isn't parsed.
    context.parse(QString(), findCallback(request), {});
    answerError(context, "input json too long");
}

void KxWebViewAsynJSObject::queueJSAsynCall(const QString& request, bool isResultBase64)
{
    KxWebViewJSContext context;
    // The initial result. doCallFunction() compares with it to find out whether the handler has
    // answered, so the two must match.
    context.m_result["callstatus"] = "ok";
    context.setIsResultBase64(isResultBase64);
    // Set before parsing, because the error for invalid JSON also needs the page it belongs to.
    context.setPage(callingPage());
    if (!context.parse(request)) {
        warn("input json invalid");
        answerError(context, "input json invalid");
        return;
    }
    const QString method = context.getValue("method", QString()).toString().trimmed();
    if (method.isEmpty()) {
        warn("method is empty");
        answerError(context, "method is empty");
        return;
    }
    // Runs until this method returns, so the logged time doesn't include work that a handler
    // finishes later.
    const CallTimer timer(d->webView, context.page(), method);
    if (!handleMethod(method, context, true)) {
        warn("the method doesn't exist or the params doesn't match", method);
        answerError(context, "the method doesn't exist or the params doesn't match");
    }
}

void KxWebViewAsynJSObject::answerError(KxWebViewJSContext& context, const char* message)
{
    corvane::refuseCall(context, message);
    publishResult(context);
}

// Follows the dots from handler to handler. For "common.event.add", a handler found under
// "common.event" leaves "add", because 12 characters and the dot are removed. Returns whether the
// function exists, not whether it ran: a refused call also returns true, since mayCall() has dealt
// with its answer and the caller must not send a second one.
bool KxWebViewAsynJSObject::handleMethod(const QString& method, KxWebViewJSContext& context, bool invoke)
{
    KxWebViewJSApiHandler* handler = this;
    QString name = method;
    // The search starts at the second character, so a leading dot doesn't separate a prefix. Such
    // a name is rejected below.
    while (name.indexOf('.', 1) > 0) {
        const auto [prefix, next] = handler->findHandler(name);
        if (!next || prefix.isEmpty())
            break;
        name.remove(0, prefix.size() + 1);
        handler = next;
    }
    if (name.contains('.'))
        return false;
    const bool hasOwnSlot = hasMethod(handler, name);
    if (!hasOwnSlot) {
        // A handler without a slot of that name can take the call in dispatchMethod, but must also
        // allow this by its property. The slot then reads the name from the context.
        if (!handler->property("dispatchMethod").toBool() || !hasMethod(handler, "dispatchMethod"))
            return false;
        context.setProperty("method", name);
    }
    // Without invoke, this only tells whether the function exists.
    if (invoke && mayCall(method, context))
        doCallFunction(hasOwnSlot ? name : "dispatchMethod", context, handler);
    return true;
}

// Returns whether the page may call the function. If it may not, sends the refusal.
bool KxWebViewAsynJSObject::mayCall(const QString& function, KxWebViewJSContext& context)
{
    if (isOwnCall(context))
        return true;
    QVariantMap parameters = context.getMap("params");
    // A request without "params" is itself the set of parameters.
    if (parameters.isEmpty())
        parameters = context.convertToMap();
    parameters["callback"] = context.getValue("callback", QString());
    // The check can ask the user, and this object can be deleted while the question is open.
    const QPointer<KxWebViewAsynJSObject> self(this);
    corvane::PageCall call{function, parameters, context.page(),
                           d->webView ? d->webView->getWebView() : nullptr, &d->chosenPaths};
    bool isKept = false;
    call.onBusyUser = [&](const QObject& question) {
        // Keeps a call at most once, even if this is reported repeatedly. Otherwise, the function
        // would run several times.
        isKept = isKept || (self && keepCall(context, question));
    };
    const bool isAllowed =
        corvane::mayStrangerCall(call, function.contains('.') ? std::vector<corvane::PageRule>() : d->rules);
    // True only if the call is allowed and this object still exists.
    if (isAllowed || !self)
        return self;
    // No answer yet. The page gets it when the call is repeated.
    if (isKept)
        return false;
    // The function's other results aren't in Base64 either, however the page has sent its call.
    if (function == "common.opensdk.authorize")
        context.setIsResultBase64(false);
    // Each function has its own members for a refusal. They are added to the initial result, so
    // the page gets an answer in the form it expects.
    const QVariantMap refusal = corvane::refusalOf(function);
    for (auto member = refusal.begin(); member != refusal.end(); ++member)
        context.m_result[member.key().toStdString()] = ConvertJsonHelper::variantToJson(member.value());
    publishResult(context);
    return false;
}

// Keeps the call until the question is closed, and then repeats it. Returns false if too many calls are kept.
bool KxWebViewAsynJSObject::keepCall(const KxWebViewJSContext& context, const QObject& question)
{
    // The caller then treats the call as refused, so a page can't pile up waiting calls.
    if (d->keptCalls >= corvane::limits::MostKeptCalls)
        return false;
    ++d->keptCalls;
    // Copies the context, because the caller's one is gone by the time the question closes.
    const auto repeat = [this, call = context] {
        // Comes first, so that the repeated call can use the freed place if it must wait again.
        --d->keptCalls;
        repeatCall(call);
    };
    // Queued, so that the call is repeated from the event loop and not from within the question's
    // destructor. If this object is deleted first, the connection ends and the call is dropped.
    connect(&question, &QObject::destroyed, this, repeat, Qt::QueuedConnection);
    return true;
}

void KxWebViewAsynJSObject::doCallFunction(const QString& method, KxWebViewJSContext& context,
                                           KxWebViewJSApiHandler* handler)
{
    const QPointer<KxWebViewAsynJSObject> self(this);
    QObject* target = handler ? handler : this;
    const bool isCalled = QMetaObject::invokeMethod(target, method.toLatin1(), Qt::DirectConnection,
                                                    Q_ARG(KxWebViewJSContext&, context));
    // From here on, only self tells whether the members can still be used.
    if (!self)
        return;
    if (!isCalled) {
        const QString text =
            QStringLiteral("KxWebViewAsynJSObject::doCallFunction invoke failed, method=%1, className=%2")
                .arg(method, QLatin1String(target->metaObject()->className()));
        KxLoggerLite::writeInfo("kwebview", text);
    }
    // A handler that returns its result later leaves the initial result unchanged.
    const Json::Value& result = context.m_result;
    // With the initial {"callstatus": "ok"}, this is false. One more member or another status
    // makes it true. The reference must be const, as looking up a missing member would otherwise
    // insert it.
    const bool isAnswered = !result.isObject() || result.size() > 1 || result["callstatus"] != "ok";
    if (isAnswered || context.isDefaultPublishResult())
        publishResult(context);
}

// Also serves handlers that answer later, so it compares the call's page with the one that is
// loaded now. A result without a callback is dropped.
void KxWebViewAsynJSObject::publishResult(const KxWebViewJSContext& context)
{
    const QString callback = context.getValue("callback", QString()).toString();
    if (callback.isEmpty()) {
        KxLoggerLite::writeInfo("kwebview", "KxWebViewAsynJSObject publishResult callback is empty");
        return;
    }
    if (!context.mayAnswer(loadedPage())) {
        KxLoggerLite::writeInfo("kwebview", "KxWebViewAsynJSObject publishResult the page has gone");
        return;
    }
    answerCaller(context.sinceCall(), [&] {
        callbackToJS(callback, ConvertJsonHelper::jsonSerialize(context.m_result), context.isResultBase64());
    });
}

void KxWebViewAsynJSObject::answerCaller(const QElapsedTimer& sinceCall, const std::function<void()>& answer)
{
    const QPointer<KxWebViewAsynJSObject> self(this);
    // callbackToJSRaw() passes this age on to the view. An invalid timer counts as 0. The outer
    // value is restored because answers can be nested.
    const qint64 outerAge = std::exchange(d->callAge, sinceCall.isValid() ? sinceCall.elapsed() : 0);
    answer();
    if (self)
        d->callAge = outerAge;
}

QUrl KxWebViewAsynJSObject::callingPage() const
{
    // Outside of handleFor(), the loaded page counts as the caller.
    return d->callingPage.isEmpty() ? loadedPage() : d->callingPage;
}

QUrl KxWebViewAsynJSObject::callingStranger() const
{
    const QUrl page = callingPage();
    // Empty means that the program's own page or the program itself is calling. A foreign caller
    // without an address must not look like that, so it becomes about:blank.
    return getSecurityLevel() <= KxWebViewSecurity_Own ? QUrl() : page.isEmpty() ? QUrl("about:blank") : page;
}

QString KxWebViewAsynJSObject::callingSite() const
{
    const QUrl page = callingStranger();
    if (page.isEmpty())
        return {};
    // For a local page, the folder counts and not the single file.
    return corvane::siteOf(page.isLocalFile() ? page.adjusted(QUrl::RemoveFilename) : page);
}

void KxWebViewAsynJSObject::answerPage(const QUrl& page, const QString& callback, const QString& result,
                                       bool base64)
{
    // The page can have changed since the caller asked for the result, so it is sent only if the
    // loaded page may hear what was meant for the other.
    if (corvane::mayHear(loadedPage(), page))
        callbackToJS(callback, result, base64);
}

void KxWebViewAsynJSObject::callbackToJS(const QString& callback, const QString& result, bool base64)
{
    callbackToJSRaw(callback, result, base64);
}

void KxWebViewAsynJSObject::callbackToJSRaw(const QString& callback, const QString& result, bool base64)
{
    // Base64 encodes the UTF-8 bytes, so the page must decode them as UTF-8.
    const QByteArray bytes = base64 ? result.toUtf8().toBase64() : result.toUtf8();
    const QString text = base64 ? QString::fromLatin1(bytes) : result;
    // The result becomes a string literal, so its content can't act as code. The script is empty
    // if the callback isn't a function's name, and then nothing runs.
    const QString script = callbackScript(callback, corvane::javaScriptLiteral(text));
    if (d->webView && !script.isEmpty())
        d->webView->executeJavaScriptOnSite(script, d->callAge);
}

bool KxWebViewAsynJSObject::requireSecurityLevel(KxWebViewJSContext& context, KxWebViewSecurityLevel level)
{
    // Every caller meets the foreign level. Any other level requires an own call.
    if (level == KxWebViewSecurity_Foreign || isOwnCall(context))
        return true;
    // Only changes the context. Unlike answerError(), this doesn't publish it.
    corvane::refuseCall(context, "permission denied.");
    return false;
}

// Both the current level and the context's page must be own. If a foreign page's call finishes
// after the view has moved to an own page, the level alone would be own, but the context still
// names the foreign page. A fixed level makes the page irrelevant.
bool KxWebViewAsynJSObject::isOwnCall(const KxWebViewJSContext& context) const
{
    // A context whose result arrives later belongs to the page that made the call.
    const bool isAskedByPage = !d->securityLevel && !context.page().isEmpty();
    return getSecurityLevel() == KxWebViewSecurity_Own &&
           (!isAskedByPage || levelOf(context.page()) == KxWebViewSecurity_Own);
}

KxWebViewSecurityLevel KxWebViewAsynJSObject::getSecurityLevel() const
{
    if (d->securityLevel)
        return *d->securityLevel;
    // Without a view, only the program itself can call.
    const KxWebViewSecurityLevel now = d->webView ? levelOf(loadedPage()) : KxWebViewSecurity_Own;
    // A greater level means fewer rights. If either the loaded page or the calling one is foreign,
    // the result is foreign.
    return d->callingPage.isEmpty() ? now : std::max(now, levelOf(d->callingPage));
}

void KxWebViewAsynJSObject::setSecurityLevel(KxWebViewSecurityLevel level)
{
    d->securityLevel = level;
}

void KxWebViewAsynJSObject::setPageRules(std::vector<corvane::PageRule> rules)
{
    d->rules = std::move(rules);
}

// The reference is valid only as long as this object.
ChosenPaths& KxWebViewAsynJSObject::chosenPaths() const
{
    return d->chosenPaths;
}

void KxWebViewAsynJSObject::setBrowserInfo(const BrowserInfo& info)
{
    d->browserInfo = info;
}

void KxWebViewAsynJSObject::getBrowserInfo(KxWebViewJSContext& context)
{
    // Leaves the initial result unchanged, which doCallFunction() takes as not answered yet.
    if (!d->browserInfo)
        return;
    context.m_result["type"] = d->browserInfo->type.toStdString();
    context.m_result["canCallAPI"] = d->browserInfo->canCallAPI;
}

#include "moc_KxWebViewAsynJSObject.cpp"
