#include "web/containers/webdialogs/PurchaseAddress.h"

#include "platform/krt/info.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "services/domains/ServiceDomains.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QCoreApplication>
#include <QUrlQuery>

namespace {

constexpr char PageVersion[] = "202301";
constexpr qint64 MergeConfigurationModule = 49439;

using Items = QList<QPair<QString, QString>>;

QString newMembership()
{
    return KPrivilegeResource::isSwitchOn() ? "1" : "0";
}

// Returns the path from the remote configuration, or an empty string if the request is switched off.
QString configurationPath()
{
    const KTessel* const configuration = KTessel::getInstance();
    const auto data = configuration ? configuration->getData(MergeConfigurationModule) : nullptr;
    if (!data)
        return {};
    const auto isOn = data->values().value("switch");
    const auto path = data->values().value("querypath");
    const bool isOff = isOn && isOn->type == KTesselValue::Bool && !isOn->boolValue;
    return !isOff && path && path->type == KTesselValue::String ? path->stringValue : QString();
}

QString getMerconfigUrlChannelCode(const QUrl& page)
{
    const QString name = page.path(QUrl::FullyDecoded).section('/', -1, -1, QString::SectionSkipEmpty);
    if (name == "lumiopay")
        return "LUMIO_PAY";
    if (name == "vekpay")
        return QUrlQuery(page).queryItemValue("payway") == "ly_wap" ? "UNION_PAY" : "VEK_PAY";
    return {};
}

} // namespace

namespace purchase {

QString serviceUrl()
{
    return corvane::domainUrl("vip");
}

QString pageAddress(const QString& url)
{
    return url + "&client_pay_version=" + PageVersion + "&new_vip=" + newMembership();
}

QString completePage(const QString& text)
{
    const QUrl url(text);
    if (url.hasFragment())
        return text;
    Items items = QUrlQuery(url).queryItems(QUrl::FullyEncoded);
    QStringList names;
    for (const auto& item : std::as_const(items))
        names << item.first.toLower();
    const Items missing{{"version", krt::info::version()},
                        {"channel", KDcInfoCDetail::getMC()},
                        {"component", QCoreApplication::applicationName()},
                        {"is_large_size", "true"}};
    for (const auto& item : missing) {
        if (!names.contains(item.first))
            items << qMakePair(item.first, QString::fromLatin1(QUrl::toPercentEncoding(item.second)));
    }
    items << Items{{"client_pay_version", PageVersion}, {"new_vip", newMembership()}};
    QStringList pairs;
    for (const auto& item : std::as_const(items))
        pairs << item.first + '=' + item.second;
    return url.toString(QUrl::RemoveQuery) + '?' + pairs.join('&');
}

QUrl getRequestUrl(const QString& pageUrl)
{
    const QUrl page(pageUrl);
    const QString service = serviceUrl();
    const QString path = configurationPath();
    const QString channel = getMerconfigUrlChannelCode(page);
    if (service.isEmpty() || path.isEmpty() || channel.isEmpty())
        return {};
    QUrl url(service + path + pageUrl.mid(qMax(0, pageUrl.indexOf('?'))));
    QUrlQuery query(url);
    for (const char* name : {"csource", "payconfig"}) {
        if (query.queryItemValue(name).isEmpty())
            query.addQueryItem(name, "vip");
    }
    const Items fixed{{"channel_code", channel}, {"client_id", "5"}, {"from", "vip"},
                      {"new_vip", "1"},          {"side", "8"},      {"ui_name", "vek_pay"},
                      {"union_v", "3"}};
    for (const auto& item : fixed) {
        query.removeQueryItem(item.first);
        query.addQueryItem(item.first, item.second);
    }
    url.setQuery(query);
    return url;
}

} // namespace purchase
