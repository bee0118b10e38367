#include "services/domains/appconfig/kappconfig.h"

#include "core/PathHelpers.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"

#include <QJsonDocument>
#include <QUrl>

#include <limits>

namespace kappconfig {

namespace {

constexpr int UsualCacheValidity = 360;
constexpr int RequestTimeout = 10;
constexpr char ClientType[] = "vek-pc";
constexpr char ValidityKey[] = "cacheValidityMinute";

class Settings : public krt::KPluginsSettings
{
public:
    Settings() { beginGroup("kappconfig"); }
};

QString setting(const QString& key)
{
    return Settings().value(key).toString();
}

QString settingOr(const QString& key, const QString& usual)
{
    const QString value = setting(key);
    return value.isEmpty() ? usual : value;
}

// Returns a value of the service or of its test servers. The product file contains both, for example "Host"
// and "TestHost".
QString serviceValue(const QString& key)
{
    const bool isTest = setting("isTest").compare("true", Qt::CaseInsensitive) == 0;
    return krt::kcmc::value("AppConfigService", isTest ? "Test" + key : key);
}

QJsonObject dataOf(const QByteArray& body)
{
    const QJsonObject answer = JsonHelper::convertByteArrayToQJson(body);
    const bool isSuccess = answer["message"].toString().compare("success", Qt::CaseInsensitive) == 0;
    return isSuccess ? answer["data"].toObject() : QJsonObject();
}

} // namespace

QString getServerUrl()
{
    if (!krt::kcmc::boolValue("KAppmgr", "onlineConfig"))
        return {};
    static const QString url =
        (krt::kcmc::support("HttpsInAppMgr") ? "https://" : "http://") + serviceValue("Host");
    return url;
}

QString version()
{
    static const QString version = settingOr("version", krt::info::version());
    return version;
}

QString distribNumber()
{
    static const QString number = settingOr("channel", krt::product::distribNumber());
    return number;
}

QString getGeneralCachePath()
{
    static const QString path = krt::dirs::diviveHome() + "/configs";
    corvane::makePath(path);
    return path;
}

int getCacheValidityMinute()
{
    static const int minutes = [] {
        bool isNumber = false;
        const int value = setting(ValidityKey).toInt(&isNumber);
        return isNumber ? value : UsualCacheValidity;
    }();
    return minutes;
}

void setCacheValidMinute(int minutes)
{
    Settings().setValue(ValidityKey, minutes);
}

bool checkServerDatavalidity(const QByteArray& body)
{
    return !dataOf(body).isEmpty();
}

QByteArray extractServerData(const QByteArray& body)
{
    const QJsonObject data = dataOf(body);
    return data.isEmpty() ? QByteArray() : QJsonDocument(data).toJson(QJsonDocument::Compact);
}

int extractCacheValidMinuteFromServerData(const QByteArray& body)
{
    const QJsonValue expire = dataOf(body)["expire"];
    using Limits = std::numeric_limits<int>;
    return expire.isDouble() ? int(qBound<double>(Limits::min(), expire.toDouble() / 60, Limits::max())) : -1;
}

void updateCacheValidMinute(const QByteArray& body)
{
    const int minutes = extractCacheValidMinuteFromServerData(body);
    if (minutes != -1)
        setCacheValidMinute(minutes);
}

ServerParam getGeneralServerParam(const QString& url, const QString& firstField, const QByteArray& body)
{
    ServerParam param;
    param.url = url;
    param.timeout = RequestTimeout;
    param.body = body;
    param.addRawHeader("Client-Type", ClientType);
    param.addRawHeader("Client-Ver", version());
    param.addRawHeader("Client-Chan", distribNumber());
    param.addRawHeader("Client-Lang", "zh-cn");
    param.attachAuthCodeToHead(getAccessKey(), getSecretKey(), firstField, QUrl(url).path(QUrl::FullyDecoded),
                               ClientType, body);
    return param;
}

QString getAccessKey()
{
    return serviceValue("AccessKey");
}

QString getSecretKey()
{
    return serviceValue("SecretKey");
}

} // namespace kappconfig
