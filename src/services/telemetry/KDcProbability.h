#pragma once

#include "platform/Export.h"

class QString;

// Who is asked for an event: everybody, or one user in that many.
enum KDcProbability { KDcEveryUser = 1, KDcOneUserIn100 = 100, KDcOneUserIn1000 = 1000 };

namespace KDcInfoCDetail {

// True for so many calls out of the total, at random.
CORVANE_EXPORT bool randomHit(long hits, long total);
// Whether this user is one of those asked; the answer stays the same for a user.
CORVANE_EXPORT bool randomHitByUser(KDcProbability probability);
// The same for the user whose identifier ends in these digits.
CORVANE_TEST_EXPORT bool isUserAsked(const QString& identifier, KDcProbability probability);

} // namespace KDcInfoCDetail
