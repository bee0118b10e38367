#pragma once

#include "platform/Export.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QVariant>

#include <string>

namespace Json {
class Value;
}

// Converts data between jsoncpp's values, Qt's JSON types and Qt's variants. Strings are in UTF-8. What can't
// be converted becomes an empty object, an empty map or a null value. Functions with variants or Json::Value
// are defined in libcorvane-features, so code of libcorvane can't call them.
namespace JsonHelper {

CORVANE_EXPORT QJsonObject convertByteArrayToQJson(const QByteArray& text);
CORVANE_EXPORT QJsonArray convertByteArrayToQJsonArray(const QByteArray& text);
CORVANE_EXPORT QJsonObject convertStringToQJson(const QString& text);

// Returns compact JSON without a line feed.
CORVANE_EXPORT QString convertQJsonToString(const QJsonObject& object);
CORVANE_EXPORT QString convertQJsonToString(const QJsonArray& array);

CORVANE_EXPORT Json::Value convertQJsonToJsonCpp(const QJsonObject& object);
CORVANE_EXPORT Json::Value convertQJsonToJsonCpp(const QJsonArray& array);
// Converts an object, or a string that contains the JSON of an object.
CORVANE_EXPORT QJsonObject convertJsonCppToQJson(const Json::Value& value);

// Returns a text for users: strings without quotes, array elements with a semicolon after each, and objects
// as JSON.
CORVANE_EXPORT QString convertJsonValueToString(const Json::Value& value);
CORVANE_EXPORT QString convertVariantToString(const QVariant& variant);

// Returns compact JSON that ends with a line feed.
CORVANE_EXPORT QString jsonSerialize(const Json::Value& value);
CORVANE_EXPORT QString variantMapSerialize(const QVariantMap& map);

// Reads JSON, which can contain comments. If it is invalid, returns false, and `out` contains the values that
// were read before the error.
CORVANE_EXPORT bool parseJsonString(Json::Value& out, const std::string& text);
CORVANE_EXPORT bool parseJsonString(Json::Value& out, const QString& text);

CORVANE_EXPORT QVariant jsonValueToVariant(const Json::Value& value,
                                           const QVariant& defaultValue = QVariant());
CORVANE_EXPORT QVariantMap jsonValueToVariantMap(const Json::Value& value);
CORVANE_EXPORT QVariantMap stringValueToVariantMap(const QString& text);

// Converts a variant. Empty lists and maps become null.
CORVANE_EXPORT Json::Value variantToJsonValue(const QVariant& variant);
CORVANE_EXPORT Json::Value variantMapToJsonValue(const QVariantMap& map);

} // namespace JsonHelper
