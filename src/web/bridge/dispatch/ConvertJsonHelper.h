#pragma once

#include "platform/Export.h"

#include <QVariant>

namespace Json {
class Value;
}

// The data that pages and handlers exchange. It differs from JsonHelper in two ways: no text ends in a line
// feed, and byte arrays become null, since pages get text only.
namespace ConvertJsonHelper {

// Null becomes an empty string.
CORVANE_EXPORT QVariant jsonToVariant(const Json::Value& value);
// Empty for whatever is no object.
CORVANE_EXPORT QVariantMap jsonObjectToVariantMap(const Json::Value& value);

// Empty lists and maps become null.
CORVANE_EXPORT Json::Value variantToJson(const QVariant& variant);
CORVANE_EXPORT Json::Value variantMapToJson(const QVariantMap& map);

// Compact JSON.
CORVANE_EXPORT QString jsonSerialize(const Json::Value& value);
CORVANE_EXPORT QString variantMapSerialize(const QVariantMap& map);

// Text for people: strings without quotes, array elements each followed by a semicolon, objects as JSON.
CORVANE_EXPORT QString convertJsonValueToString(const Json::Value& value);
CORVANE_EXPORT QString convertVariantToString(const QVariant& variant);

} // namespace ConvertJsonHelper
