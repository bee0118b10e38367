#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QMap>
#include <QString>

class QObject;

// Configurations of the user who is signed in, which the cloud service stores. Each is a JSON object with a
// switch. GUI thread only.
//
// Results are passed to the receiver's member with the given name. The first argument is a code: 0 or the
// service's own code, -3 if no user is signed in, -7 if the service isn't available or has failed, -8 if
// another user has signed in meanwhile, -9 if the device is temporary and may not use the configuration.
namespace corvane::kwc {

using Parameters = QMap<QString, QString>;

// Returns the cached configuration immediately. Then requests the current one, which the receiver's slot
// gets: (int code, QJsonObject data, QVariantMap details). Adds "verify" and "user_id" to `parameters`.
CORVANE_EXPORT QJsonObject getWCDataInLocalCache(const QString& configKey, Parameters& parameters, QObject* receiver,
                                                 const QString& slot);
// Stores a configuration. The receiver's slot gets (int code, QVariantMap details). Returns false if nothing
// was sent.
CORVANE_EXPORT bool setWelkinConfigData(const QString& configKey, const QString& version, const QJsonObject& data,
                                        Parameters& parameters, QObject* receiver, const QString& slot);

// Returns whether the user synchronises the configuration. Returns true by default, and false if nobody is
// signed in.
CORVANE_EXPORT bool welkinConfigSwitch(const QString& configKey);
// Sets the configuration's switch. The receiver's slot gets (bool ok) when it has been stored.
CORVANE_EXPORT bool setWelkinConfigSwitch(const QString& configKey, bool isOn, QObject* receiver, const QString& slot);

} // namespace corvane::kwc
