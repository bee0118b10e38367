#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QMetaType>
#include <QSet>
#include <QStringList>

class QJsonValue;

// Functions that pages can call: their names, and where they hang.
struct KPluginJsApiInfo
{
    bool contains(const KPluginJsApiInfo& other) const;

    QString root = "Extention";
    QString nameSpace;
    QSet<QString> apiList;
};

// What a plug-in offers to others, or what one needs of another.
struct CORVANE_EXPORT KPluginAbilityInfo
{
    bool isValid() const { return !pluginName.isEmpty(); }
    bool isEmpty() const { return featureList.isEmpty() && jsApis.isEmpty(); }

    bool waitPluginResource = false; // whoever needs it loads after it
    QString pluginName;              // who offers it
    QStringList featureList;
    QList<KPluginJsApiInfo> jsApis;
};

Q_DECLARE_METATYPE(KPluginAbilityInfo)

namespace KPluginAbilityInfoParse {

// False when the value isn't an object. What is wrong within it is left out.
CORVANE_EXPORT bool parsePluginAbilityInfo(const QJsonValue& value, KPluginAbilityInfo* info);
// By plug-in; of two for the same one the later counts. False when the value isn't an array.
CORVANE_EXPORT bool parsePluginListItem(const QJsonValue& value, QMap<QString, KPluginAbilityInfo>* infos);

} // namespace KPluginAbilityInfoParse
