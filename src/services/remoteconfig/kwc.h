#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QMap>
#include <QString>

class QObject;

// Configurations of the user who is signed in, each a JSON object with a switch beside it, that the cloud service fetches and
// stores. GUI thread.
//
// Answers come to the receiver's member of the given name, with a code first: 0 or what the service says, -3 when nobody is
// signed in, -7 when the service couldn't be asked or has failed, -8 when somebody else is signed in by now, -9 for a
// temporary device that may not.
namespace corvane::kwc {

using Parameters = QMap<QString, QString>;

// What is known already, at once; then the member gets (int code, QJsonObject data, QVariantMap details). The parameters get
// "verify" and "user_id".
CORVANE_EXPORT QJsonObject getWCDataInLocalCache(const QString& configKey, Parameters& parameters, QObject* receiver,
                                                 const QString& slot);
// False when nothing was sent; the member gets (int code, QVariantMap details).
CORVANE_EXPORT bool setWelkinConfigData(const QString& configKey, const QString& version, const QJsonObject& data,
                                        Parameters& parameters, QObject* receiver, const QString& slot);

// On unless the user says otherwise; off when nobody is signed in.
CORVANE_EXPORT bool welkinConfigSwitch(const QString& configKey);
// The member gets (bool ok) when it is written.
CORVANE_EXPORT bool setWelkinConfigSwitch(const QString& configKey, bool isOn, QObject* receiver, const QString& slot);

} // namespace corvane::kwc
