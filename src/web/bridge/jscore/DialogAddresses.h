#pragma once

#include "platform/Export.h"

class IJSApiBrowsersGroup;
class QUrl;

namespace corvane {

// Returns whether a page of the group may open the address in a dialog. If `asker` is null, the program
// itself asks and may open any address. The host decides on addresses that aren't the suite's own; by
// default, only http and https are allowed. Load exactly the URL that was checked, not the string that it
// was created from. GUI thread only.
CORVANE_EXPORT bool isDialogUrlAllowed(IJSApiBrowsersGroup* asker, const QUrl& url);

} // namespace corvane
