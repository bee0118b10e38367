#pragma once

#include "platform/Export.h"

#include <QString>

// Returns the script that calls a function of the page. argument must be JavaScript source. If function
// isn't a name, or names with dots between them, returns an empty script: function comes from a page and
// could run other code.
CORVANE_PART_EXPORT QString callbackScript(const QString& function, const QString& argument);

// Returns the script that calls a function for another page. It calls only global functions that the page
// itself has defined, so that the other page can't use this page's rights, for example with eval. argument
// must be JavaScript source.
CORVANE_PART_EXPORT QString strangersCallbackScript(const QString& function, const QString& argument);
