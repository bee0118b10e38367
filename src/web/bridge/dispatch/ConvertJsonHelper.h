#pragma once

#include "platform/Export.h"

#include <QVariant>

namespace Json {
class Value;
}

// Converts the data that pages and handlers exchange. Unlike with JsonHelper, no string ends in a line
// feed, and byte arrays become null, because pages only get text.
namespace ConvertJsonHelper {

// Converts a JSON value. Null becomes an empty string.
CORVANE_EXPORT QVariant jsonToVariant(const Json::Value& value);
// Converts a JSON object. For any other value, returns an empty map.
CORVANE_EXPORT QVariantMap jsonObjectToVariantMap(const Json::Value& value);

// Converts a value to JSON. Empty lists and maps become null.
CORVANE_EXPORT Json::Value variantToJson(const QVariant& variant);
CORVANE_EXPORT Json::Value variantMapToJson(const QVariantMap& map);

// Returns the value as compact JSON.
CORVANE_EXPORT QString jsonSerialize(const Json::Value& value);
CORVANE_EXPORT QString variantMapSerialize(const QVariantMap& map);

// Returns the value as readable text: strings without quotes, array elements each followed by a semicolon,
// objects as JSON.
CORVANE_EXPORT QString convertJsonValueToString(const Json::Value& value);
CORVANE_EXPORT QString convertVariantToString(const QVariant& variant);

} // namespace ConvertJsonHelper
