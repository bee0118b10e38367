#pragma once

#include "platform/Export.h"
#include "services/remoteconfig/KTesselValue.h"

#include <QJsonObject>

#include <optional>

// The values of remote configurations from JSON and back.

using KHexfoldJsonValueItem = QJsonObject;

// Null becomes false.
CORVANE_EXPORT void jsonObjectToTesselValues(const KHexfoldJsonValueItem& object, KTesselValueMap* values);
void jsonValueToTesselValue(const QJsonValue& json, KTesselValue* value);

// Null for a type that isn't known.
QJsonValue tesselValueToJson(const KTesselValue& value);
CORVANE_EXPORT void tesselValuesToJsonObject(const KTesselValueMap& values, QJsonObject* object);
void tesselValueListToJsonArray(const KTesselValueList& values, QJsonArray* array);

CORVANE_EXPORT bool isEqualTesselValue(const KTesselValue& first, const KTesselValue& second);
bool isEqualTesselValues(const KTesselValueMap& first, const KTesselValueMap& second);

// A number that is a whole one, or less than its epsilon above; nothing for all others.
CORVANE_TEST_EXPORT std::optional<int> tesselInteger(const KTesselValue& value);
