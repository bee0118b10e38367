#pragma once

#include "services/domains/appconfig/ServerParam.h"

// The service that provides the online configuration of the suite's programs: its address, its requests and
// its responses. The group "kappconfig" in the user's add-on settings can override most values; "isTest"
// selects the test servers. GUI thread only.
namespace kappconfig {

// Returns the address of the online configuration, or an empty string if the product has disabled it.
CORVANE_EXPORT QString getServerUrl();
CORVANE_EXPORT QString version();
CORVANE_EXPORT QString distribNumber();

// Returns the folder for cached configurations.
CORVANE_EXPORT QString getGeneralCachePath();
// Returns for how many minutes a cached configuration is valid. Changes apply from the next start.
CORVANE_EXPORT int getCacheValidityMinute();
CORVANE_EXPORT void setCacheValidMinute(int minutes);

// Returns whether a response is valid: {"message": "success", "data": {...}}. "expire" in the data can say
// for how many seconds it is valid.
CORVANE_EXPORT bool checkServerDatavalidity(const QByteArray& body);
// Returns the data as JSON, or an empty array if the response isn't valid.
CORVANE_EXPORT QByteArray extractServerData(const QByteArray& body);
// Returns for how many minutes a response is valid, or -1 if the response doesn't contain it.
CORVANE_EXPORT int extractCacheValidMinuteFromServerData(const QByteArray& body);
CORVANE_EXPORT void updateCacheValidMinute(const QByteArray& body);

// Creates a signed request. The signed text begins with firstField, which the service must expect.
CORVANE_EXPORT ServerParam getGeneralServerParam(const QString& url, const QString& firstField,
                                                 const QByteArray& body);
CORVANE_EXPORT QString getAccessKey();
CORVANE_EXPORT QString getSecretKey();

} // namespace kappconfig
