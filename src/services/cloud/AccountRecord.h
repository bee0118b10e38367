#pragma once

#include "platform/Export.h"
#include "services/cloud/KZarnIpcLoginCache.h"

namespace kacctoutsdk {
class IAccount;
}

// Functions that fill the cloud service's records with data from the account add-on. Thread-safe.
namespace corvane {

// Returns the record of the user, without the data that KIpcLoginInfo adds. If `account` is null, nobody is
// signed in.
CORVANE_PART_EXPORT KZarnIpcLoginCache loginOf(kacctoutsdk::IAccount* account);
// Returns the record of the user who is signed in, with everything that KIpcLoginInfo adds. Creates the
// folders of a new user.
CORVANE_PART_EXPORT KZarnIpcLoginCache currentLogin();
// Returns whether the user isn't signed in any more or, if userId is empty, whether somebody has signed in.
// The cloud service reports that later, or never if it can't start.
CORVANE_PART_EXPORT bool hasSignedOut(const QString& userId);
// Returns the record of the company for which the user works at the moment. `account` can be null.
CORVANE_PART_EXPORT KCompanyInfoCache companyOf(kacctoutsdk::IAccount* account);
// Returns the document centre's record of the user in `login`.
CORVANE_PART_EXPORT KdcLoginCache documentCentreOf(const KZarnIpcLoginCache& login,
                                                   const KCompanyInfoCache& company);

} // namespace corvane
