#include "core/IKPlatformAPIProxy.h"
#include "platform/AddressForLog.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/TextCodecs.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/commonjsapi/CommonWebInformation.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"

#include <json/json.h>

// The functions of KxCommonJsApi for information about the program and for stored strings.

namespace corvane {

namespace {

// The number of characters that the database can have for a page of another site. Values need two for each
// byte, so this is about as much as browsers allow.
constexpr qint64 MostStrangersStrings = 10 << 20;

} // namespace

QVariantMap KxCommonJsApi::getAppInfo() const
{
    return ::getAppInfo();
}

void KxCommonJsApi::getAppInfo(KxWebViewJSContext& context)
{
    const bool isOwn = getSecurityLevel() <= KxWebViewSecurity_Own;
    setResult(context, isOwn ? getAppInfo() : withoutIdentifiers(getAppInfo()));
}

void KxCommonJsApi::getAppearanceMode(KxWebViewJSContext& context)
{
    const IKPlatformAPIProxy* const platform = getPlatformAPIProxy();
    if (platform->isDarkAppearance())
        setResult(context, QVariantMap{{"name", "DarkMode"}});
    else if (platform->isLightAppearance())
        setResult(context, QVariantMap{{"name", "LightMode"}});
}

void KxCommonJsApi::getDevVersion(KxWebViewJSContext& context)
{
    setResult(context, QVariant(1));
}

void KxCommonJsApi::getC64CodecEncodeData(KxWebViewJSContext& context)
{
    const QByteArray data = parseContextArgs(context).value("data").toString().toUtf8();
    if (data.isEmpty()) {
        setResult(context, QVariantMap{{"callstatus", "error"}});
        return;
    }
    std::vector<unsigned char> text;
    c64EncodeToBuffer(data.constData(), std::size_t(data.size()), text);
    const QString encoded = QString::fromLatin1(reinterpret_cast<const char*>(text.data()), int(text.size()));
    setResult(context, QVariantMap{{"callstatus", "ok"}, {"value", encoded}});
}

// Returns the key in the database. Pages of other sites have their own keys, so that they can only read their
// own strings.
QString KxCommonJsApi::storageKey(const QString& key) const
{
    return key.isEmpty() || getSecurityLevel() <= KxWebViewSecurity_Own ? key
                                                                        : siteOf(callingPage()) + ' ' + key;
}

void KxCommonJsApi::hasLocalStorage(KxWebViewJSContext& context)
{
    setResult(context, QVariant(true));
}

void KxCommonJsApi::localStorageSet(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString key = storageKey(arguments.value("key").toString());
    const QString value = arguments.value("val").toString();
    const QString stamp = arguments.value("stamp").toString();
    if (key.isEmpty() || value.isEmpty())
        return;
    const QUrl stranger = callingStranger();
    const qint64 size = key.size() + 2 * value.toUtf8().size() + stamp.size();
    if (stranger.isEmpty() ||
        d->storage.webStorageBatchSize(storageKey("%"), key) + size <= MostStrangersStrings)
        d->storage.webStorageAdd(key, value, stamp);
    else
        KxLoggerLite::writeWarning("kwebview",
                                   "no room for more strings of " + platform::addressForLog(stranger));
}

void KxCommonJsApi::localStorageGet(KxWebViewJSContext& context)
{
    const QString key = parseContextArgs(context).value("key").toString();
    QString value = "";
    QString stamp = "";
    if (!key.isEmpty() && d->storage.webStorageGet(storageKey(key), value, stamp))
        setResult(context, QVariantMap{{"key", key}, {"value", value}, {"stamp", stamp}});
}

void KxCommonJsApi::localStorageRemove(KxWebViewJSContext& context)
{
    const QString key = storageKey(parseContextArgs(context).value("key").toString());
    if (!key.isEmpty())
        d->storage.webStorageDel(key);
}

} // namespace corvane
