#pragma once

#include "services/domains/ServerParam.h"

// The service that gives the suite's programs their online configuration: where it is, how it is asked and
// what its answers look like. The user's settings of add-ons, group "kappconfig", have the last word on most
// of it, and with "isTest" the test servers are asked. On the GUI thread.
namespace kappconfig {

// Empty while the product has online configuration switched off.
CORVANE_EXPORT QString getServerUrl();
CORVANE_EXPORT QString version();
CORVANE_EXPORT QString distribNumber();

// The folder for copies of what the service gave.
CORVANE_EXPORT QString getGeneralCachePath();
// How long a copy is good. A change counts from the next start.
CORVANE_EXPORT int getCacheValidityMinute();
CORVANE_EXPORT void setCacheValidMinute(int minutes);

// An answer is {"message": "success", "data": {...}}; the data may say in "expire" for how many seconds it is
// good.
CORVANE_EXPORT bool checkServerDatavalidity(const QByteArray& body);
// The data as JSON; empty for anything but a valid answer.
CORVANE_EXPORT QByteArray extractServerData(const QByteArray& body);
// -1 when the answer doesn't say.
CORVANE_EXPORT int extractCacheValidMinuteFromServerData(const QByteArray& body);
CORVANE_EXPORT void updateCacheValidMinute(const QByteArray& body);

// A signed request. What its signed text begins with is agreed upon with the service.
CORVANE_EXPORT ServerParam getGeneralServerParam(const QString& url, const QString& firstField,
                                                 const QByteArray& body);
CORVANE_EXPORT QString getAccessKey();
CORVANE_EXPORT QString getSecretKey();

} // namespace kappconfig
