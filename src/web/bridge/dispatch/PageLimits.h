#pragma once

#include "platform/Export.h"

class QSize;
class QUrl;
class QVariant;

// The limits for pages of other sites. They are far above what ordinary pages need.
namespace corvane::limits {

constexpr int CallTime = 250;            // in milliseconds, for all calls until they must pause
constexpr int LongestMessage = 16 << 20; // in characters, for all calls that are waiting
constexpr int CallSize = 256;            // in characters, for each call that is waiting, beside its text
constexpr int MostQueries = 100'000;     // that haven't been answered
constexpr int MostNames = 250;           // in a list whose elements are looked up
constexpr int MostListeners = 250;
constexpr int MostKeptCalls = 10;        // of a page, while the user is asked another question
constexpr int MostOpenings = 3;          // of the user's files, since the user's last input
constexpr int MostCopies = 3;            // in the clipboard: a text, a formatted one and an image
constexpr int MostWildcards = 3;         // in a pattern for file names
constexpr int LargestIconSide = 256;     // in pixels, for an icon that a page shows by its address
constexpr int LargestStorage = 20 << 20; // in bytes; the database needs four for each byte of a string

constexpr int MostRequestsAtOnce = 6;
constexpr int MostWaitingRequests = 250;
constexpr int LongestRequests = 64 << 20; // in characters, for all of a site that haven't ended
constexpr int MostNetworkChecks = 250;
constexpr int MostTransfers = 250;     // of files, at the same time
constexpr int LargestReply = 16 << 20; // in bytes

// Returns the size of a window that a page resizes or opens, in design pixels. If the page is of another
// site, the window isn't too small for the user to find its close button. `stranger` is empty for the suite's
// own pages.
CORVANE_PART_EXPORT QSize windowSize(const QSize& wanted, const QUrl& stranger);

// Returns the number of characters in the value, at any depth. Each value, also an empty one, counts as 32
// more, because it needs memory.
int lengthOf(const QVariant& value);

} // namespace corvane::limits
