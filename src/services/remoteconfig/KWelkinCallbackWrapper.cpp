/*
 * Matches each finished cloud request to the receiver registered under its request ID and calls
 * that receiver's slot by name. addCallbackObj() must run before the response arrives, because a
 * response with an unknown ID is only logged and dropped. Both finished slots take the entry out
 * of m_callbacks, compare the signed-in user with the user of the request, derive a code and the
 * details from that, and then invoke the receiver.
 */
#include "services/remoteconfig/KWelkinCallbackWrapper.h"

#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"

#include <QJsonDocument>

static constexpr char LogTag[] = "KWelkinConfig";

KWelkinCallbackWrapper* KWelkinCallbackWrapper::instance()
{
    static KWelkinCallbackWrapper only;
    return &only;
}

void KWelkinCallbackWrapper::addCallbackObj(const QString& requestId, QObject* receiver, const QString& slot,
                                            const QString& userId)
{
    // A second registration with the same request ID replaces the first one.
    if (!requestId.isEmpty() && receiver)
        m_callbacks[requestId] = {receiver, slot, userId};
}

KWelkinCallbackWrapper::CallbackObj KWelkinCallbackWrapper::fetchCallbackObj(const QString& requestId)
{
    if (!m_callbacks.contains(requestId))
        KxLoggerLite::writeInfo(LogTag, QString("%1: can not find callback obj of requestId:%2.")
                                            .arg("KWelkinCallbackWrapper::fetchCallbackObj", requestId));
    // take() also removes the entry, so a second response with the same ID finds nothing. For an
    // unknown ID it returns a default CallbackObj, whose null receiver makes the callers stop.
    return m_callbacks.take(requestId);
}

bool KWelkinCallbackWrapper::userIdCheck(const QString& userId)
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    // Without an account there is no match, even for a request with an empty user ID.
    if (!account)
        return false;
    const QString current = account->userId();
    if (current != userId)
        KxLoggerLite::writeInfo(
            LogTag, QString("%1: userId has changed , userId when request is %2, current userId is %3.")
                        .arg("KWelkinCallbackWrapper::userIdCheck", userId, current));
    return current == userId;
}

int KWelkinCallbackWrapper::codeOf(bool ok, const CallbackObj& callback, const WelkinConfigResult& result)
{
    // The user is checked first, so a change of user gives -8 even if the request failed too.
    // Otherwise a failed request gives -7 and a successful one the service's own code.
    if (!userIdCheck(callback.userId))
        return OtherUser;
    return ok ? result.code : int(Failed);
}

QVariantMap KWelkinCallbackWrapper::detailsOf(int code, const CallbackObj& callback,
                                              const WelkinConfigResult& result)
{
    QVariantMap details = {{"user_id", callback.userId}};
    // The data of one user may not be passed to the next one.
    if (code == OtherUser)
        return details;
    for (const auto& [name, value] : result.resultMap)
        details[QString::fromStdString(name)] = QString::fromStdString(value);
    return details;
}

void KWelkinCallbackWrapper::configGetFinished(bool ok, const QString& requestId,
                                               const WelkinConfigResult& result)
{
    const CallbackObj callback = fetchCallbackObj(requestId);
    // Also null if the receiver was deleted after the request, because a QPointer is cleared then.
    if (!callback.receiver)
        return;
    const int code = codeOf(ok, callback, result);
    const QVariantMap details = detailsOf(code, callback, ok ? result : WelkinConfigResult());
    // After a change of user there is no "config_data", so the text is empty, fromJson() returns a
    // null document and the receiver gets an empty object.
    const QByteArray data = details["config_data"].toString().toUtf8();
    invokeGetCallback(callback.receiver, callback.slot, code, QJsonDocument::fromJson(data).object(),
                      details);
}

void KWelkinCallbackWrapper::configSetFinished(bool ok, const QString& requestId,
                                               const WelkinConfigResult& result)
{
    const CallbackObj callback = fetchCallbackObj(requestId);
    if (!callback.receiver)
        return;
    const int code = codeOf(ok, callback, result);
    invokeSetCallback(callback.receiver, callback.slot, code,
                      detailsOf(code, callback, ok ? result : WelkinConfigResult()));
}

void KWelkinCallbackWrapper::invokeGetCallback(QObject* receiver, const QString& slot, int code,
                                               const QJsonObject& data, const QVariantMap& details)
{
    // The slot is looked up at run time, so it must be invokable and take exactly these types in
    // this order.
    if (receiver)
        QMetaObject::invokeMethod(receiver, slot.toUtf8().constData(), Q_ARG(int, code),
                                  Q_ARG(QJsonObject, data), Q_ARG(QVariantMap, details));
}

void KWelkinCallbackWrapper::invokeSetCallback(QObject* receiver, const QString& slot, int code,
                                               const QVariantMap& details)
{
    if (receiver)
        QMetaObject::invokeMethod(receiver, slot.toUtf8().constData(), Q_ARG(int, code),
                                  Q_ARG(QVariantMap, details));
}

#include "moc_KWelkinCallbackWrapper.cpp"
