#include "AnswerDelivery.h"

#include "CloudLink_types.h"

#include "ipc/SerializeThriftArg.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/KRpcResponse.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/cloud/messages/MessageTypes.h"

#include <QMetaMethod>

using namespace vek::zarn;

namespace {

// Returns the overload of the member that has a result as its last argument.
QMetaMethod methodOf(const Receiver& receiver)
{
    const QMetaObject* const type = receiver.object->metaObject();
    const QByteArray name = receiver.member.toUtf8();
    for (int index = type->methodCount() - 1; index >= 0; --index) {
        const QMetaMethod method = type->method(index);
        if (method.name() == name && method.parameterCount() == 3 &&
            method.parameterType(0) == QMetaType::Bool && method.parameterType(1) == QMetaType::QString)
            return method;
    }
    return {};
}

KRpcResponse responseFrom(const ZarnIpcResult& result)
{
    KRpcResponse response;
    response.code = result.code;
    for (const auto& [key, value] : result.resultMap)
        response.result.insert(QString::fromStdString(key), QString::fromStdString(value));
    return response;
}

} // namespace

void deliver(const Receiver& receiver, const QString& callId, const CallAnswer& answer,
             Qt::ConnectionType connection)
{
    if (!receiver.object || receiver.member.isEmpty())
        return;
    const QMetaMethod method = methodOf(receiver);
    const QByteArray typeName = method.isValid() ? method.parameterTypes().at(2) : QByteArray();
    const auto call = [&](bool isOk, const QGenericArgument& answer) {
        method.invoke(receiver.object, connection, Q_ARG(bool, isOk), Q_ARG(QString, callId), answer);
    };
    if (typeName == "KRpcResponse") {
        // Results of calls with strings have the general type.
        ZarnIpcResult result;
        const bool isOk = answer.type == "ZarnIpcResult" && readThriftArg(answer.bytes, result);
        const KRpcResponse response = isOk ? responseFrom(result) : KRpcResponse();
        qRegisterMetaType<KRpcResponse>("KRpcResponse");
        call(isOk, Q_ARG(KRpcResponse, response));
        return;
    }
    AnswerValue value(typeName);
    if (!value.isValid()) {
        const QString problem = QString("the slot doesn't exist or can't receive the result: %1::%2")
                                    .arg(receiver.object->metaObject()->className(), receiver.member);
        KxLoggerLite::writeWarning("cloud link", problem);
        return;
    }
    const bool isOk = value.name() == answer.type.c_str() && readThriftArg(answer.bytes, *value.message());
    call(isOk, (isOk ? value : AnswerValue(typeName)).argument());
}
