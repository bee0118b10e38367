#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>
#include <QVariantMap>

// Parameters from the maker's server, by group and key, for products with the switch "Onlineparams". The last
// ones that were received apply to all programs of the user, even without a network.
namespace krt::onlineparams {

// Sets `value` and returns true if the parameter exists.
CORVANE_EXPORT bool getParam_extra(const QString& group, const QString& key, QVariant& value);
// Sets isGranted to whether a patent in the group "onlinepatent" is "on". Returns false if the parameter
// doesn't exist.
CORVANE_EXPORT bool onlinePatent(const QString& key, bool& isGranted);

// Replaces all parameters.
CORVANE_EXPORT bool replaceAll(const QMap<QString, QVariantMap>& groups);

} // namespace krt::onlineparams
