#pragma once

#include "platform/Export.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QVariant>

#include <string>

namespace Json {
class Value;
}

// Moves data between jsoncpp's values, Qt's JSON types and Qt's variants. All text is UTF-8. What can't be
// converted becomes an empty object, an empty map or a null value.
namespace JsonHelper {

CORVANE_EXPORT QJsonObject convertByteArrayToQJson(const QByteArray& text);
CORVANE_EXPORT QJsonArray convertByteArrayToQJsonArray(const QByteArray& text);
CORVANE_EXPORT QJsonObject convertStringToQJson(const QString& text);

// Compact text without a line feed.
CORVANE_EXPORT QString convertQJsonToString(const QJsonObject& object);
CORVANE_EXPORT QString convertQJsonToString(const QJsonArray& array);

CORVANE_EXPORT Json::Value convertQJsonToJsonCpp(const QJsonObject& object);
CORVANE_EXPORT Json::Value convertQJsonToJsonCpp(const QJsonArray& array);
// Also takes a string that holds the text of an object.
CORVANE_EXPORT QJsonObject convertJsonCppToQJson(const Json::Value& value);

// Text for people: strings without quotes, array elements each followed by a semicolon, objects as JSON.
CORVANE_EXPORT QString convertJsonValueToString(const Json::Value& value);
CORVANE_EXPORT QString convertVariantToString(const QVariant& variant);

// Compact JSON that ends in a line feed.
CORVANE_EXPORT QString jsonSerialize(const Json::Value& value);
CORVANE_EXPORT QString variantMapSerialize(const QVariantMap& map);

// False, with whatever was read so far in out, when the text isn't JSON. Comments are allowed.
CORVANE_EXPORT bool parseJsonString(Json::Value& out, const std::string& text);
CORVANE_EXPORT bool parseJsonString(Json::Value& out, const QString& text);

CORVANE_EXPORT QVariant jsonValueToVariant(const Json::Value& value,
                                           const QVariant& defaultValue = QVariant());
CORVANE_EXPORT QVariantMap jsonValueToVariantMap(const Json::Value& value);
CORVANE_EXPORT QVariantMap stringValueToVariantMap(const QString& text);

// Empty lists and maps become null.
CORVANE_EXPORT Json::Value variantToJsonValue(const QVariant& variant);
CORVANE_EXPORT Json::Value variantMapToJsonValue(const QVariantMap& map);

} // namespace JsonHelper
