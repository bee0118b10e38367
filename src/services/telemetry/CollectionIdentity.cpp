#include "core/CloudUser.h"
#include "core/DeviceInformation.h"
#include "core/KCoreApplication.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/domains/KDomainMgr.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KDcInfoCPrivate.h"
#include "services/telemetry/ReportArguments.h"

#include <QCoreApplication>
#include <QLocale>

namespace collectionidentity {

namespace {

QString serverUrl(const QString& service)
{
    auto* const application = corvane::application();
    const KDomainMgr* const domains = application ? application->getDomainMgr() : nullptr;
    if (!domains)
        return {};
    const QString user = corvane::cloudUserId();
    return user.isEmpty() ? domains->getDomainUrl(service)
                          : domains->getUserDomainUrlFromCache(user, service);
}

QString systemLanguageNumber()
{
    static const QString number = QString::number(krt::i18n::languageIdentifier(QLocale::system().name()));
    return number;
}

QString deviceFact(const QString& name)
{
    return krt::KPluginsSettings().value("vizozo/extra/deviceinfo/" + name).toString();
}

QString truth(bool value)
{
    return value ? "true" : "false";
}

// Adds the headers for the other provider's service, which has its own format and always requires the IDs.
void addFirebaseHeaders(CollectionValues& values)
{
    values.add("_uuid", KDcInfoCDetail::getUuid());
    values.add("_vek_ui_lang", krt::i18n::language(1, true));
    values.add("_vek_os_lang", systemLanguageNumber());
    values.add("_vek_user_lcid", systemLanguageNumber());
    addAccountHeaders(values);
    values.add("_vek_os_ver", krt::info::osNameTemporary());
    values.add("_vek_brand", deviceFact("brand"));
    values.add("_vek_model", deviceFact("model"));
    if (const QString channel = krt::kcmc::value("SpecialChannelId", "value"); !channel.isEmpty())
        values.add("_vek_special_channel_id", channel);
    values.add("_vek_module", QCoreApplication::applicationName());
    values.add("_vek_hdid", KDcInfoCDetail::getHdid());
    values.add("_vek_hdid3", KDcInfoCDetail::getHdid3());
    values.add("_vek_guid", KDcInfoCDetail::getGuid());
    values.add("_vek_uuid", KDcInfoCDetail::getUuid());
    values.add("_vek_sys_lcid", systemLanguageNumber());
    values.add("_vek_device_type", KDcInfoCDetail::getDeviceType());
    values.add("_vek_has_touch_screen", KDcInfoCDetail::hasTouchScreen());
    values.add("_vek_installed_days", KDcInfoCDetail::getInstalledDays());
    const krt::KCommonSettings settings;
    values.add("_vek_os_penetrate_id_type", settings.value("onlinesetup_penetrate_id_type").toString());
    values.add("_vek_os_penetrate_id", settings.value("onlinesetup_penetrate_id").toString());
    values.add("_vek_company_id", KDcInfoCDetail::getCompanyId());
}

} // namespace

QString parametersServerUrl()
{
    return serverUrl("dwParametersServer");
}

QString collectorUrl()
{
    return serverUrl("dwCollectServer");
}

void addHeaders(CollectionValues& values, bool isPrivacyAccepted)
{
    values.add("_init_dynamic_param_url", parametersServerUrl());
    if (KDcInfoCDetail::isFirebasePlatform()) {
        addFirebaseHeaders(values);
    } else {
        values.add("_module", QCoreApplication::applicationName());
        values.add("_language", krt::i18n::uiLanguage(true));
        values.add("_versiontype", reportarguments::versionType());
        values.add("_brand", krt::kcmc::value("DcInfoCollect", "brand"));
        addPrivacyHeaders(values, isPrivacyAccepted);
    }
}

void addPrivacyHeaders(CollectionValues& values, bool isPrivacyAccepted)
{
    if (KDcInfoCDetail::isFirebasePlatform())
        return;
    const KDcInfoCDetail::ReportedIdentifiers who = KDcInfoCDetail::reportedIdentifiers(isPrivacyAccepted);
    values.add("_hdid", who.hdid);
    values.add("_hdid3", who.hdid3);
    values.add("_did", who.uuid);
    values.add("_gid", who.guid);
}

void addAccountHeaders(CollectionValues& values)
{
    values.add("_vek_login_state", truth(!corvane::cloudUserId().isEmpty()));
    values.add("_vek_account_source", krt::KVEKCloudSettings().value("last_login_type_string").toString());
}

} // namespace collectionidentity
