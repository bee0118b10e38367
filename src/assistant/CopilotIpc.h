#pragma once

#include <QMetaType>
#include <QVariantMap>

class QObject;

// The interface between the library and the add-on that communicates with the assistant's service.
namespace kcopilot {

// The argument of a session's calls: a method of the service, and its "data" (a string), "source" and "ext".
struct KCopilotIpcArg
{
    QString action;
    QVariantMap args;
};

// A response of the service. A task can have several: "msg_finished" marks the last one, and "error_code" is
// set if the task has failed.
struct KCopilotIpcResult
{
    int code = 9;
    QVariantMap values;
};

// The type name with which calls pass a KCopilotIpcArg.
constexpr char IpcArgType[] = "const kcopilot::KCopilotIpcArg&";

// A connection to the service. Created and deleted by the add-on.
class IChannel
{
public:
    // Starts a task and returns its ID, or an empty string if the service has no such method with an argument
    // of that type. Passes each response to the receiver's member with the given name, which gets the ID and
    // a KCopilotIpcResult. It is never called before this function returns.
    virtual QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                              const QString& member) = 0;

protected:
    ~IChannel() = default;
};

} // namespace kcopilot

Q_DECLARE_METATYPE(kcopilot::KCopilotIpcArg)
Q_DECLARE_METATYPE(kcopilot::KCopilotIpcResult)

// The functions of the add-on "kcopilotclient".
extern "C" {
Q_DECL_EXPORT kcopilot::IChannel* CreateCopilotSessionChannel();
Q_DECL_EXPORT kcopilot::IChannel* CreateCopilotMsgHistoryChannel();
// Deletes the channel. Receivers of its results may call this.
Q_DECL_EXPORT void DestroyCopilotChannel(kcopilot::IChannel* channel);
Q_DECL_EXPORT QString GetErrorMessage(const QString& code);
Q_DECL_EXPORT void InitErrorMessageResource();
}
