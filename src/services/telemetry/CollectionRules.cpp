#include "services/telemetry/CollectionRules.h"

#include "platform/krt/onlineparams.h"
#include "platform/krt/settings.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QVariant>

namespace {

bool isOn(const QVariant& value)
{
    return value.toString().compare(QLatin1String("on"), Qt::CaseInsensitive) == 0;
}

void storeWhitelist(const QString& whitelist)
{
    krt::KPluginsSettings settings(QSettings::UserScope);
    settings.beginGroup("vizozo");
    settings.remove("online_dcsdk_whitelist");
    settings.beginGroup("online_dcsdk_whitelist");
    for (const QString& name : whitelist.split(';')) {
        settings.beginGroup(name);
        settings.setValue(".", QString());
        settings.endGroup();
    }
}

// Enables or disables usage reports for the maker. If the user has disabled them, they stay disabled.
void storeSwitch(bool isOff)
{
    constexpr char Switch[] = "disableGlobalInfoCollect";
    constexpr char IsByMaker[] = "disableGlobalInfoCollectByMaker";
    krt::KCommonSettings settings(QSettings::UserScope);
    if (settings.value(Switch).toBool() && !settings.value(IsByMaker).toBool())
        return;
    settings.setValue(Switch, isOff ? "1" : "0");
    settings.setValue(IsByMaker, isOff);
}

QStringList stringsOfJsonArray(const QString& text)
{
    QStringList strings;
    for (const QJsonValue& value : QJsonDocument::fromJson(text.toLocal8Bit()).array())
        strings << value.toString();
    return strings;
}

} // namespace

void corvane::applyCollectionRules(QObject& application)
{
    using krt::onlineparams::getParam_extra;
    QVariant value;
    if (getParam_extra("pc_global_settings", "disableGlobalInfoCollect", value))
        storeSwitch(isOn(value));
    if (getParam_extra("pc_global_settings", "online_dcsdk_whitelist", value))
        storeWhitelist(value.toString());
    if (getParam_extra("pc_cmdtrigger_full_collect", "enable", value))
        application.setProperty("cmdtrigger_full_collect", isOn(value));
    if (getParam_extra("pc_cmdtrigger_full_collect", "area", value))
        application.setProperty("cmdtrigger_func_whitelist", stringsOfJsonArray(value.toString()));
}
