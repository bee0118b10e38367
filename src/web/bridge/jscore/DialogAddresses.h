#pragma once

#include "platform/Export.h"

class IJSApiBrowsersGroup;
class QUrl;

namespace corvane {

// Whether a page of that group may open the address in a dialog. Null asks for the program itself, which may
// open any. What isn't the suite's own is the host's to decide; if it says nothing, only pages of the web may
// be opened. Load the URL that was asked about, not the text that it was made of. On the GUI thread.
CORVANE_EXPORT bool isDialogUrlAllowed(IJSApiBrowsersGroup* asker, const QUrl& url);

} // namespace corvane
