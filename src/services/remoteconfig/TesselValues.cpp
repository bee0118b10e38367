/*
 * Converts trees of KTesselValue to and from JSON, and compares two trees. A function for one
 * value chooses by type and passes objects and arrays to a function for their members, which calls
 * it back for the members, so nested data is handled by recursion. The comparison descends in the
 * same way through areEqual().
 */
#include "services/remoteconfig/TesselValues.h"

#include <QJsonArray>

#include <algorithm>
#include <cmath>

namespace {

// Two null pointers are equal, and so are two pointers to the same value, whose contents then
// aren't compared. A null pointer differs from a value.
bool areEqual(const QSharedPointer<KTesselValue>& first, const QSharedPointer<KTesselValue>& second)
{
    return first == second || (first && second && isEqualTesselValue(*first, *second));
}

} // namespace

QJsonValue tesselValueToJson(const KTesselValue& value)
{
    switch (value.type) {
    case KTesselValue::Bool:
        return value.boolValue;
    case KTesselValue::Double:
        return value.doubleValue;
    case KTesselValue::String:
        return value.stringValue;
    case KTesselValue::Object: {
        QJsonObject object;
        tesselValuesToJsonObject(value.objectValue, &object);
        return object;
    }
    case KTesselValue::Array: {
        QJsonArray array;
        tesselValueListToJsonArray(value.arrayValue, &array);
        return array;
    }
    default:
        return QJsonValue::Null;
    }
}

void jsonObjectToTesselValues(const KHexfoldJsonValueItem& object, KTesselValueMap* values)
{
    for (auto member = object.begin(); member != object.end(); ++member) {
        const auto value = QSharedPointer<KTesselValue>::create();
        jsonValueToTesselValue(member.value(), value.data());
        values->insert(member.key(), value);
    }
}

// JSON null matches no branch, so `value` keeps the type and contents it had. Array elements are
// appended to those already there, so pass a newly created value.
void jsonValueToTesselValue(const QJsonValue& json, KTesselValue* value)
{
    if (json.isDouble()) {
        value->type = KTesselValue::Double;
        value->doubleValue = json.toDouble();
    } else if (json.isString()) {
        value->type = KTesselValue::String;
        value->stringValue = json.toString();
    } else if (json.isBool()) {
        value->type = KTesselValue::Bool;
        value->boolValue = json.toBool();
    } else if (json.isObject()) {
        value->type = KTesselValue::Object;
        jsonObjectToTesselValues(json.toObject(), &value->objectValue);
    } else if (json.isArray()) {
        value->type = KTesselValue::Array;
        for (const QJsonValue& element : json.toArray()) {
            value->arrayValue << QSharedPointer<KTesselValue>::create();
            jsonValueToTesselValue(element, value->arrayValue.last().data());
        }
    }
}

void tesselValuesToJsonObject(const KTesselValueMap& values, QJsonObject* object)
{
    for (auto value = values.begin(); value != values.end(); ++value) {
        if (*value)
            object->insert(value.key(), tesselValueToJson(**value));
    }
}

void tesselValueListToJsonArray(const KTesselValueList& values, QJsonArray* array)
{
    for (const auto& value : values) {
        // Null pointers are left out, which moves later elements forward: 1, null pointer, 3
        // becomes [1, 3].
        if (value)
            array->append(tesselValueToJson(*value));
    }
}

bool isEqualTesselValue(const KTesselValue& first, const KTesselValue& second)
{
    if (first.type != second.type)
        return false;
    switch (first.type) {
    case KTesselValue::Bool:
        return first.boolValue == second.boolValue;
    case KTesselValue::Double:
        // The tolerance is relative: 1000 and 1000.0000000005 differ by 5e-10, which gives 500 <=
        // 1000, so they are equal. Zero equals nothing but zero, because the smaller magnitude is
        // then 0.
        return std::abs(first.doubleValue - second.doubleValue) * 1e12 <=
               std::min(std::abs(first.doubleValue), std::abs(second.doubleValue));
    case KTesselValue::String:
        return first.stringValue == second.stringValue;
    case KTesselValue::Object:
        return isEqualTesselValues(first.objectValue, second.objectValue);
    case KTesselValue::Array:
        return std::equal(first.arrayValue.begin(), first.arrayValue.end(), second.arrayValue.begin(),
                          second.arrayValue.end(), areEqual);
    default:
        return true;
    }
}

bool isEqualTesselValues(const KTesselValueMap& first, const KTesselValueMap& second)
{
    // Compares the members by position, so it relies on both maps listing equal keys in the same
    // order. Maps of different size are unequal.
    return std::equal(first.keyValueBegin(), first.keyValueEnd(), second.keyValueBegin(),
                      second.keyValueEnd(), [](const auto& one, const auto& other) {
                          return one.first == other.first && areEqual(one.second, other.second);
                      });
}

std::optional<int> tesselInteger(const KTesselValue& value)
{
    // The first comparison is negated so that NaN and infinity, whose difference here is NaN, are
    // rejected too. The range is symmetrical, so -2147483648 gives nothing although an int could
    // hold it.
    if (value.type != KTesselValue::Double ||
        !(std::abs(value.doubleValue - std::trunc(value.doubleValue)) < value.epsilon) ||
        std::abs(value.doubleValue) > std::numeric_limits<int>::max())
        return std::nullopt;
    return int(std::lround(value.doubleValue));
}
