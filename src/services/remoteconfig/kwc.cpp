/*
 * Loads and stores a user's configurations through the cloud service and keeps a switch for each
 * in the local configuration centre. Both kinds of request pass through prepare(), which checks
 * the user, and then send(), which registers the receiver with KWelkinCallbackWrapper under the
 * request's ID. The wrapper's member named in the request takes the answer. The switch functions
 * use local storage and send no request.
 */
#include "services/remoteconfig/kwc.h"

#include "platform/krt/kcc.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/remoteconfig/KWelkinCallbackWrapper.h"

#include <QCoreApplication>
#include <QPointer>

using namespace vek::zarn;

namespace corvane::kwc {

namespace {

constexpr char LogTag[] = "KWelkinConfig";
using Answers = KWelkinCallbackWrapper;

// Empty if there is no account, and also if the account has no user ID. Callers treat both as not
// signed in.
QString currentUserId()
{
    kacctoutsdk::IAccount* const account = currentAccount();
    return account ? account->userId() : QString();
}

QString storedUnder(const QString& configKey, const char* record)
{
    // For the key "abc" and the record "auth_status" this gives
    // "vekoffice/plugins/kwelkinconfig/abc/auth_status".
    return "vekoffice/plugins/kwelkinconfig/" + configKey + '/' + record;
}

krt::kcc::ReadOptions ofUser(const QString& userId)
{
    return {1, userId};
}

std::map<std::string, std::string> toMessage(const Parameters& parameters)
{
    std::map<std::string, std::string> result;
    for (auto parameter = parameters.begin(); parameter != parameters.end(); ++parameter)
        result[parameter.key().toStdString()] = parameter->toStdString();
    return result;
}

// Returns 0 and adds the user's ID to parameters if the user may use the service, or else an error code.
int prepare(Parameters& parameters)
{
    const QString userId = currentUserId();
    if (userId.isEmpty())
        return Answers::NotSignedIn;
    // Looking up "verify" adds an empty entry if the caller gave none. The account needs no null
    // check here, because the user ID that was just found to be non-empty came from it.
    if (parameters["verify"].contains("tempDevice", Qt::CaseInsensitive) &&
        currentAccount()->baseInfo().refusesTemporaryDevices == 1)
        return Answers::TemporaryDevice;
    parameters["user_id"] = userId;
    return 0;
}

// Sends a request and returns its ID, or an empty string if it couldn't be sent.
QString send(const QString& method, const QGenericArgument& argument, const QString& answerMember,
             QObject* receiver, const QString& slot, const char* caller, int line)
{
    KCloudSvrProxy* const cloud = cloudService();
    const QString requestId =
        cloud ? cloud->asynCallEx(method, argument, Answers::instance(), answerMember) : QString();
    if (requestId.isEmpty())
        return {};
    // The receiver can be registered only now, because the call above provides the request's ID.
    // The user's ID is stored along with it, since a change of user before the answer has its own
    // code.
    Answers::instance()->addCallbackObj(requestId, receiver, slot, currentUserId());
    KxLoggerLite::writeInfo(LogTag, QString("%1:%2, requestId=%3").arg(caller).arg(line).arg(requestId));
    return requestId;
}

} // namespace

QJsonObject getWCDataInLocalCache(const QString& configKey, Parameters& parameters, QObject* receiver,
                                  const QString& slot)
{
    // A refused user gets no cached data either: the slot receives the code and the result is
    // empty.
    if (const int refusal = prepare(parameters)) {
        Answers::invokeGetCallback(receiver, slot, refusal);
        return {};
    }
    WelkinConfigGetDataArg argument;
    argument.configKey = configKey.toStdString();
    argument.extraParam = toMessage(parameters);
    // If sending fails, the slot gets the error, but the function still goes on to return the
    // cached data.
    if (send("getWelkinConfigData", Q_ARG(WelkinConfigGetDataArg, argument), "configGetFinished", receiver,
             slot, "corvane::kwc::getWCDataInLocalCache", __LINE__)
            .isEmpty())
        Answers::invokeGetCallback(receiver, slot, Answers::Failed);
    // Relies on prepare() having put the user's ID into `parameters`.
    const QVariant known =
        krt::kcc::flushRead(storedUnder(configKey, "config_data"), {}, ofUser(parameters["user_id"]));
    return JsonHelper::convertStringToQJson(known.toString());
}

bool setWelkinConfigData(const QString& configKey, const QString& version, const QJsonObject& data,
                         Parameters& parameters, QObject* receiver, const QString& slot)
{
    if (const int refusal = prepare(parameters)) {
        Answers::invokeSetCallback(receiver, slot, refusal);
        return false;
    }
    WelkinConfigSetDataArg argument;
    argument.configKey = configKey.toStdString();
    argument.version = version.toStdString();
    argument.configValue = JsonHelper::convertQJsonToString(data).toStdString();
    argument.extraParam = toMessage(parameters);
    // True means only that the request was sent; whether the data was stored is known when the
    // slot is called. If sending fails, the caller gets both false and a call of the slot.
    const bool isSent =
        !send("setWelkinConfigData", Q_ARG(WelkinConfigSetDataArg, argument), "configSetFinished", receiver,
              slot, "corvane::kwc::setWelkinConfigData", __LINE__)
             .isEmpty();
    if (!isSent)
        Answers::invokeSetCallback(receiver, slot, Answers::Failed);
    return isSent;
}

bool welkinConfigSwitch(const QString& configKey)
{
    const QString userId = currentUserId();
    if (userId.isEmpty())
        return false;
    KxLoggerLite::writeInfo(
        LogTag,
        QString("%1:configKey:%2, userId:%3").arg("corvane::kwc::welkinConfigSwitch", configKey, userId));
    // A switch that has not been stored yet counts as on.
    return krt::kcc::flushRead(storedUnder(configKey, "auth_status"), true, ofUser(userId)).toBool();
}

bool setWelkinConfigSwitch(const QString& configKey, bool isOn, QObject* receiver, const QString& slot)
{
    const QString userId = currentUserId();
    // Without a user nothing is written and the slot isn't called, so callers must check the
    // result.
    if (userId.isEmpty())
        return false;
    // The receiver may be destroyed before the result arrives, so the callback holds a guarded
    // pointer.
    const QPointer<QObject> host = receiver;
    const auto onAuthSwitchWritten = [host, slot](bool ok, const QString&, const QVariant&) {
        // The result arrives on a thread on which the receiver can't be accessed safely.
        if (!slot.isEmpty() && qApp)
            QMetaObject::invokeMethod(
                qApp,
                [=] {
                    // Checked here, on the application's thread, and not before queuing, because
                    // the receiver may disappear in between. `slot` must be a bare method name,
                    // without SLOT().
                    if (host)
                        QMetaObject::invokeMethod(host, slot.toUtf8().constData(), Q_ARG(bool, ok));
                },
                Qt::QueuedConnection);
    };
    return krt::kcc::flushWrite(storedUnder(configKey, "auth_status"), isOn, ofUser(userId),
                                onAuthSwitchWritten);
}

} // namespace corvane::kwc
