#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

// Parameters that the maker's service hands out. No service answers yet: no parameter is present.
namespace krt::onlineparams {

// True, and the value, when the parameter is present.
CORVANE_EXPORT bool getParam_extra(const QString& group, const QString& key, QVariant& value);
CORVANE_EXPORT bool onlinePatent(const QString& key, bool& isGranted);

} // namespace krt::onlineparams
