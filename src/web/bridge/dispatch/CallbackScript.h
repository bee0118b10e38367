#pragma once

#include "platform/Export.h"

#include <QString>

// Returns the script that calls a function of the page. `argument` must be JavaScript source. If `function`
// is anything other than a name, or names separated by dots, returns an empty script, because a page has
// provided it and it could contain other code.
CORVANE_PART_EXPORT QString callbackScript(const QString& function, const QString& argument);

// Returns the script that calls a page's function on behalf of another page. It calls only global functions
// that the called page has defined itself. Otherwise, the other page could use the called page's rights, for
// example with eval. `argument` must be JavaScript source.
CORVANE_PART_EXPORT QString strangersCallbackScript(const QString& function, const QString& argument);
