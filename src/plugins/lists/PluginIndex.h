#pragma once

#include "platform/Export.h"

#include <QString>

// The index that told which plug-in lists are current when these were unpacked. It is kept in the user's
// settings and counts only for the version of the product that it was stored by.
namespace pluginindex {

// Empty when there is none.
CORVANE_EXPORT QString storedText();
CORVANE_EXPORT void store(const QString& text);
// 0 and empty where the text doesn't tell.
CORVANE_EXPORT int versionOf(const QString& text);
CORVANE_EXPORT QString md5Of(const QString& text);
CORVANE_EXPORT QString packageUrlOf(const QString& text);

} // namespace pluginindex
