#pragma once

#include "platform/Export.h"

class QString;

// The sample of users that sends an event: all users, or one in 100 or 1000.
enum KDcProbability { KDcEveryUser = 1, KDcOneUserIn100 = 100, KDcOneUserIn1000 = 1000 };

namespace KDcInfoCDetail {

// Returns true at random: on average, in `hits` out of `total` calls.
CORVANE_EXPORT bool randomHit(long hits, long total);
// Returns whether this user is in the sample. The result is always the same for a user.
CORVANE_EXPORT bool randomHitByUser(KDcProbability probability);
// Returns whether the user whose ID ends with the digits in `identifier` is in the sample.
CORVANE_TEST_EXPORT bool isUserAsked(const QString& identifier, KDcProbability probability);

} // namespace KDcInfoCDetail
