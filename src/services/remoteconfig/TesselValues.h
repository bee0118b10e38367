#pragma once

#include "platform/Export.h"
#include "services/remoteconfig/KTesselValue.h"

#include <QJsonObject>

#include <optional>

using KHexfoldJsonValueItem = QJsonObject;

// Converts an object. Null values become false.
CORVANE_EXPORT void jsonObjectToTesselValues(const KHexfoldJsonValueItem& object, KTesselValueMap* values);
void jsonValueToTesselValue(const QJsonValue& json, KTesselValue* value);

// Returns null if the value's type isn't known.
QJsonValue tesselValueToJson(const KTesselValue& value);
CORVANE_EXPORT void tesselValuesToJsonObject(const KTesselValueMap& values, QJsonObject* object);
void tesselValueListToJsonArray(const KTesselValueList& values, QJsonArray* array);

CORVANE_EXPORT bool isEqualTesselValue(const KTesselValue& first, const KTesselValue& second);
bool isEqualTesselValues(const KTesselValueMap& first, const KTesselValueMap& second);

// Returns the number as an integer if it differs from its integer part by less than the value's epsilon.
// Otherwise returns nothing.
CORVANE_TEST_EXPORT std::optional<int> tesselInteger(const KTesselValue& value);
