#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QMetaType>
#include <QSet>
#include <QStringList>

class QJsonValue;

// The names of functions that pages can call, and the objects that they belong to.
struct KPluginJsApiInfo
{
    bool contains(const KPluginJsApiInfo& other) const;

    QString root = "Extention";
    QString nameSpace;
    QSet<QString> apiList;
};

// The features and functions that a plug-in offers, or that another one needs from it.
struct CORVANE_EXPORT KPluginAbilityInfo
{
    bool isValid() const { return !pluginName.isEmpty(); }
    bool isEmpty() const { return featureList.isEmpty() && jsApis.isEmpty(); }

    bool waitPluginResource = false; // whether dependent plug-ins must load after this one
    QString pluginName;              // the plug-in that offers them
    QStringList featureList;
    QList<KPluginJsApiInfo> jsApis;
};

Q_DECLARE_METATYPE(KPluginAbilityInfo)

namespace KPluginAbilityInfoParse {

// Reads `info` from a JSON object and ignores invalid members. Returns false if `value` isn't an object.
CORVANE_EXPORT bool parsePluginAbilityInfo(const QJsonValue& value, KPluginAbilityInfo* info);
// Reads a list of plug-ins, keyed by name. If a name occurs twice, the later entry applies. Returns false if
// `value` isn't an array.
CORVANE_EXPORT bool parsePluginListItem(const QJsonValue& value, QMap<QString, KPluginAbilityInfo>* infos);

} // namespace KPluginAbilityInfoParse
