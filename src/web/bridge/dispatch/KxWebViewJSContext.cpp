#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <json/json.h>

namespace {

constexpr char IsResultBase64[] = "isResultBase64";
constexpr char IsDefaultPublishResult[] = "isDefaultPublishResult";
constexpr char PageAddress[] = "page";

} // namespace

struct KxWebViewJSContext::Private
{
    // Any JSON value is a valid request, but only objects have members.
    const Json::Value& member(const QString& key) const
    {
        return request.isObject() ? request[key.toStdString()] : Json::Value::nullSingleton();
    }

    Json::Value result;
    Json::Value request;
    QMap<QString, QVariant> properties{{IsResultBase64, true}};
    QElapsedTimer sinceCall;
};

KxWebViewJSContext::KxWebViewJSContext()
    : d(std::make_unique<Private>())
    , m_result(d->result)
{}

KxWebViewJSContext::KxWebViewJSContext(const KxWebViewJSContext& other)
    : QObject()
    , d(std::make_unique<Private>(*other.d))
    , m_result(d->result)
{}

KxWebViewJSContext& KxWebViewJSContext::operator=(const KxWebViewJSContext& other)
{
    *d = *other.d;
    return *this;
}

KxWebViewJSContext::~KxWebViewJSContext() = default;

KxWebViewJSContext KxWebViewJSContext::withoutParameters() const
{
    KxWebViewJSContext call;
    call.d->result = d->result;
    call.d->properties = d->properties;
    call.d->sinceCall = d->sinceCall;
    call.d->request["callback"] = d->member("callback");
    return call;
}

void KxWebViewJSContext::registerMetaType()
{
    qRegisterMetaType<KxWebViewJSContext>("KxWebViewJSContext");
}

bool KxWebViewJSContext::parse(const QString& request)
{
    d->request = Json::Value();
    return JsonHelper::parseJsonString(d->request, std::string(request.toUtf8().constData()));
}

bool KxWebViewJSContext::parse(const QString& method, const QString& callback,
                               const QMap<QString, QString>& params)
{
    if (!d->request.isObject())
        d->request = Json::Value(Json::objectValue);
    d->request["method"] = method.toStdString();
    d->request["callback"] = callback.toStdString();
    for (auto parameter = params.begin(); parameter != params.end(); ++parameter)
        d->request[parameter.key().toStdString()] = parameter.value().toStdString();
    return true;
}

QVariant KxWebViewJSContext::getValue(const QString& key, const QVariant& defaultValue) const
{
    const Json::Value& value = d->member(key);
    return value.isNull() ? defaultValue : JsonHelper::jsonValueToVariant(value);
}

QVariantMap KxWebViewJSContext::getMap(const QString& key) const
{
    return JsonHelper::jsonValueToVariantMap(d->member(key));
}

QVariantList KxWebViewJSContext::getArray(const QString& key) const
{
    const Json::Value& value = d->member(key);
    return value.isArray() ? JsonHelper::jsonValueToVariant(value).toList() : QVariantList();
}

QString KxWebViewJSContext::getJsonValue(const QString& key) const
{
    return JsonHelper::convertJsonValueToString(d->member(key));
}

QVariantMap KxWebViewJSContext::convertToMap() const
{
    QVariantMap map = JsonHelper::jsonValueToVariantMap(d->request);
    map.remove("method");
    return map;
}

QVariant KxWebViewJSContext::property(const char* name) const
{
    return d->properties.value(QLatin1String(name));
}

void KxWebViewJSContext::setProperty(const char* name, const QVariant& value)
{
    d->properties[QLatin1String(name)] = value;
}

bool KxWebViewJSContext::isResultBase64() const
{
    return property(IsResultBase64).toBool();
}

void KxWebViewJSContext::setIsResultBase64(bool isBase64)
{
    setProperty(IsResultBase64, isBase64);
}

bool KxWebViewJSContext::isDefaultPublishResult() const
{
    return property(IsDefaultPublishResult).toBool();
}

void KxWebViewJSContext::setDefaultPublishResult(bool isPublished)
{
    setProperty(IsDefaultPublishResult, isPublished);
}

QUrl KxWebViewJSContext::page() const
{
    return property(PageAddress).toUrl();
}

void KxWebViewJSContext::setPage(const QUrl& page)
{
    setProperty(PageAddress, page);
    if (page.isEmpty())
        d->sinceCall.invalidate();
    else
        d->sinceCall.start();
}

const QElapsedTimer& KxWebViewJSContext::sinceCall() const
{
    return d->sinceCall;
}

bool KxWebViewJSContext::mayAnswer(const QUrl& shownPage) const
{
    return corvane::mayHear(shownPage, page());
}

#include "moc_KxWebViewJSContext.cpp"
