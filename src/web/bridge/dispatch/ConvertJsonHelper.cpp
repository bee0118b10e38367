/*
 * Wraps JsonHelper for the exchange with pages and changes its results where pages need something
 * else. Variants go through variantToJson() first, and the resulting JSON is then written as
 * compact or readable text.
 */
#include "web/bridge/dispatch/ConvertJsonHelper.h"

#include "runtime/JsonHelper.h"

#include <json/json.h>

namespace ConvertJsonHelper {

QVariant jsonToVariant(const Json::Value& value)
{
    return JsonHelper::jsonValueToVariant(value);
}

QVariantMap jsonObjectToVariantMap(const Json::Value& value)
{
    return JsonHelper::jsonValueToVariantMap(value);
}

// Walks through lists and maps itself instead of leaving them to JsonHelper, so that byte arrays
// nested in them become null too.
Json::Value variantToJson(const QVariant& variant)
{
    switch (variant.userType()) {
    case QMetaType::QByteArray:
        return Json::Value();
    case QMetaType::QVariantMap:
        return variantMapToJson(variant.toMap());
    case QMetaType::QVariantList: {
        // Null until the first append() turns it into an array, so an empty list stays null.
        Json::Value array;
        for (const QVariant& element : variant.toList())
            array.append(variantToJson(element));
        return array;
    }
    default:
        return JsonHelper::variantToJsonValue(variant);
    }
}

Json::Value variantMapToJson(const QVariantMap& map)
{
    Json::Value object;
    for (auto entry = map.begin(); entry != map.end(); ++entry)
        object[entry.key().toUtf8().constData()] = variantToJson(entry.value());
    return object;
}

QString jsonSerialize(const Json::Value& value)
{
    QString text = JsonHelper::jsonSerialize(value);
    // Removes the line feed with which JsonHelper ends its text.
    text.chop(1);
    return text;
}

QString variantMapSerialize(const QVariantMap& map)
{
    return jsonSerialize(variantMapToJson(map));
}

QString convertJsonValueToString(const Json::Value& value)
{
    if (value.isObject())
        return jsonSerialize(value);
    if (!value.isArray())
        return JsonHelper::convertJsonValueToString(value);
    QString text;
    // Nested arrays add their own semicolons: ["a", ["b", "c"]] becomes "a;b;c;;". An empty array
    // gives an empty text.
    for (const Json::Value& element : value)
        text += convertJsonValueToString(element) + ';';
    return text;
}

QString convertVariantToString(const QVariant& variant)
{
    return convertJsonValueToString(variantToJson(variant));
}

} // namespace ConvertJsonHelper
