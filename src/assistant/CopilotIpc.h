#pragma once

#include <QMetaType>
#include <QVariantMap>

class QObject;

// What passes between the library and the add-on that speaks to the assistant's service.
namespace kcopilot {

// What a session's call takes: a method of the service and its "data" (text), "source" and "ext".
struct KCopilotIpcArg
{
    QString action;
    QVariantMap args;
};

// One answer; a task may get several. "msg_finished" marks the last one, a text in "error_code" a failure.
struct KCopilotIpcResult
{
    int code = 9;
    QVariantMap values;
};

// The type that a call names for its KCopilotIpcArg.
constexpr char IpcArgType[] = "const kcopilot::KCopilotIpcArg&";

// A way to the service. The add-on makes it and takes it back.
class IChannel
{
public:
    // Answers the task's id at once, an empty one when the call isn't accepted: the method has to exist, and
    // to take an argument of that type. Each answer then comes, never within the call, to the receiver's
    // member of that name, which takes the id and a KCopilotIpcResult.
    virtual QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                              const QString& member) = 0;

protected:
    ~IChannel() = default;
};

} // namespace kcopilot

Q_DECLARE_METATYPE(kcopilot::KCopilotIpcArg)
Q_DECLARE_METATYPE(kcopilot::KCopilotIpcResult)
