#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>
#include <QVariantMap>

// Parameters that the maker's server hands out, by group and key, for products with the switch
// "Onlineparams". What came last counts for all of the user's programs, also without a network.
namespace krt::onlineparams {

// True, and the value, when the parameter is present.
CORVANE_EXPORT bool getParam_extra(const QString& group, const QString& key, QVariant& value);
// The same for the group "onlinepatent", whose patents are "on" or not granted.
CORVANE_EXPORT bool onlinePatent(const QString& key, bool& isGranted);

// Puts these in the place of all that there are.
CORVANE_EXPORT bool replaceAll(const QMap<QString, QVariantMap>& groups);

} // namespace krt::onlineparams
