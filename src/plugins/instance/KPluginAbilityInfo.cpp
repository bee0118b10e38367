#include "plugins/instance/KPluginAbilityInfo.h"

#include "runtime/FunctionLog.h"

#include <QJsonArray>
#include <QJsonObject>

namespace {

const FunctionLog recordLog("kpluginmgr", "KPluginAbilityInfoParse::");
const FunctionLog itemLog("kpluginmgr", "`anonymous-namespace'::");

QStringList namesIn(const QJsonArray& array)
{
    QStringList names;
    for (const QJsonValue& name : array) {
        if (!name.toString().isEmpty())
            names << name.toString();
    }
    return names;
}

bool parseJSApiInfoItem(const QJsonValue& value, KPluginJsApiInfo* info)
{
    constexpr char Function[] = "parseJSApiInfoItem";
    if (!value.isObject()) {
        itemLog.warning(Function, "valueJSApiInfo is not object");
        return false;
    }
    const QString root = value["root"].toString();
    if (root.isEmpty())
        itemLog.warning(Function, "root is empty, use default");
    else
        info->root = root;
    info->nameSpace = value["namespace"].toString();
    const QJsonValue functions = value["api_list"];
    if (!functions.isUndefined() && !functions.isArray())
        itemLog.warning(Function, "valueApiList is not array");
    const QStringList names = namesIn(functions.toArray());
    info->apiList = QSet<QString>(names.begin(), names.end());
    return true;
}

bool parseJSApiInfosItem(const QJsonValue& value, QList<KPluginJsApiInfo>* infos)
{
    constexpr char Function[] = "parseJSApiInfosItem";
    if (!value.isArray()) {
        itemLog.warning(Function, "valueJSApiInfos is not array");
        return false;
    }
    const QJsonArray array = value.toArray();
    if (array.isEmpty())
        itemLog.warning(Function, "arrayJSApiInfos is emtpy");
    for (int i = 0; i < array.size(); ++i) {
        KPluginJsApiInfo info;
        if (!parseJSApiInfoItem(array[i], &info)) {
            itemLog.warning(Function, QString("index: %1, parsed error").arg(i));
            continue;
        }
        itemLog.info(Function, QString("index: %1, root: %2, namespace: %3, apiListSize: %4")
                                   .arg(QString::number(i), info.root, info.nameSpace,
                                        QString::number(info.apiList.size())));
        *infos << info;
    }
    return true;
}

bool parseFeatureListItem(const QJsonValue& value, QStringList* features)
{
    if (!value.isArray()) {
        itemLog.warning("parseFeatureListItem", "valueFeatureListInfo is not array");
        return false;
    }
    *features << namesIn(value.toArray());
    return true;
}

} // namespace

bool KPluginJsApiInfo::contains(const KPluginJsApiInfo& other) const
{
    return root == other.root && nameSpace == other.nameSpace && apiList.contains(other.apiList);
}

bool KPluginAbilityInfoParse::parsePluginAbilityInfo(const QJsonValue& value, KPluginAbilityInfo* info)
{
    constexpr char Function[] = "parsePluginAbilityInfo";
    if (!value.isObject()) {
        recordLog.warning(Function, "valuePluginAbilityInfoItem is not object");
        return false;
    }
    const QString name = value["plugin_name"].toString();
    if (name.isEmpty()) {
        recordLog.warning(Function, "plugin_name is empty");
        return true;
    }
    info->pluginName = name;
    info->waitPluginResource = value["wait_plugin_resource"].toBool();
    const QJsonValue functions = value["jsapis"];
    if (!functions.isUndefined() && !parseJSApiInfosItem(functions, &info->jsApis))
        recordLog.warning(Function, "fail to parseJSApiInfosItem");
    const QJsonValue features = value["feature_list"];
    if (!features.isUndefined() && !parseFeatureListItem(features, &info->featureList))
        recordLog.warning(Function, "fail to parseFeatureListItem");
    recordLog.info(Function,
                   QString("pluginName: %1, waitPluginResource: %2, jsApisSize: %3, featureList: %4")
                       .arg(name, QString::number(info->waitPluginResource),
                            QString::number(info->jsApis.size()), info->featureList.join(';')));
    return true;
}

bool KPluginAbilityInfoParse::parsePluginListItem(const QJsonValue& value,
                                                  QMap<QString, KPluginAbilityInfo>* infos)
{
    constexpr char Function[] = "parsePluginListItem";
    if (!value.isArray()) {
        itemLog.warning(Function, "valuePluginList is not array");
        return false;
    }
    for (const QJsonValue& element : value.toArray()) {
        KPluginAbilityInfo info;
        if (!parsePluginAbilityInfo(element, &info))
            itemLog.warning(Function, "fail to parse parsePluginAbilityInfo");
        else if (!info.isValid())
            itemLog.warning(Function, "curr pluginAbilityInfo is not valid");
        else
            infos->insert(info.pluginName, info);
    }
    itemLog.info(Function, QString("dependsInfoSize: %1").arg(infos->size()));
    return true;
}
