#include "core/IKPlatformAPIProxy.h"
#include "runtime/TextCodecs.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/commonjsapi/CommonWebInformation.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"

#include <QCryptographicHash>
#include <QFile>

#include <json/json.h>

// The functions of KxCommonJsApi for information about the program and for stored strings.

namespace corvane {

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

// Returns the storage for the calling page's strings. Each other site has its own, which can't fill the disk.
KxLocalStorage& KxCommonJsApi::storage()
{
    const QString site = callingSite();
    if (site.isEmpty())
        return d->storage;
    if (std::exchange(d->strangersSite, site) != site) {
        const auto pathFor = [path = getLocalStoragePath()](const QString& name) {
            const QByteArray id = QCryptographicHash::hash(name.toUtf8(), QCryptographicHash::Sha1).toHex();
            return path.isEmpty() ? path : path + '-' + id;
        };
        const QString path = pathFor(site);
        // Earlier versions had a storage for each local file.
        if (callingPage().isLocalFile() && !path.isEmpty() && !QFile::exists(path))
            QFile::rename(pathFor(siteOf(callingPage())), path);
        d->strangersStorage = std::make_unique<KxLocalStorage>();
        d->strangersStorage->init(path, limits::LargestStorage);
    }
    return *d->strangersStorage;
}

void KxCommonJsApi::hasLocalStorage(KxWebViewJSContext& context)
{
    setResult(context, QVariant(true));
}

void KxCommonJsApi::localStorageSet(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString key = arguments.value("key").toString();
    const QString value = arguments.value("val").toString();
    if (!key.isEmpty() && !value.isEmpty())
        storage().webStorageAdd(key, value, arguments.value("stamp").toString());
}

void KxCommonJsApi::localStorageGet(KxWebViewJSContext& context)
{
    const QString key = parseContextArgs(context).value("key").toString();
    QString value = "";
    QString stamp = "";
    if (!key.isEmpty() && storage().webStorageGet(key, value, stamp))
        setResult(context, QVariantMap{{"key", key}, {"value", value}, {"stamp", stamp}});
}

void KxCommonJsApi::localStorageRemove(KxWebViewJSContext& context)
{
    const QString key = parseContextArgs(context).value("key").toString();
    if (!key.isEmpty())
        storage().webStorageDel(key);
}

} // namespace corvane
