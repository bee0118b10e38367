/*
 * Turns each request into one asynchronous call on a channel to the service. The public request
 * methods differ only in the action's name. They go through callService(), which packs the values
 * into one argument, and then asyncCall(), which gets the channel and forwards the call. The
 * task's ID returns along the same path.
 */
#include "assistant/KCopilotClientProxy.h"

#include "assistant/CopilotChannel.h"
#include "assistant/CopilotIpc.h"
#include "runtime/KxLoggerLite.h"

// Keeps the channel's type out of the header.
class KCopilotClientProxy::KCopilotClientProxyPrivate
{
public:
    // The member function passed here decides the kind of channel: one for sessions, not for
    // message history.
    CopilotChannel channel{&KCopilotClientModule::createSessionChannel};
};

KCopilotClientProxy::KCopilotClientProxy(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<KCopilotClientProxyPrivate>())
{}

// Defined here because unique_ptr needs the complete private class to delete it, and the header
// only declares that class.
KCopilotClientProxy::~KCopilotClientProxy() = default;

QString KCopilotClientProxy::asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                                       const QString& member)
{
    // Without a channel, the receiver isn't passed on to anything, so it gets no response; the
    // empty ID is the caller's only sign of failure.
    if (kcopilot::IChannel* const channel = d->channel.get())
        return channel->asyncCall(method, argument, receiver, member);
    KxLoggerLite::writeInfo("KCopilotClientProxyPrivate",
                            "KCopilotClientProxyPrivate::asyncCall copilotchannel nullptr");
    return {};
}

QString KCopilotClientProxy::callService(const char* action, const QString& data, QObject* receiver,
                                         const QString& member, const QString& source, const QJsonValue& ext)
{
    // For example, getGuideContent() with data "{}" and source "panel" gives the action
    // "get_guide_content" and the values "data" = "{}", "source" = "panel" and "ext". The data
    // stays a string and isn't parsed here.
    const kcopilot::KCopilotIpcArg argument{action, {{"data", data}, {"source", source}, {"ext", ext}}};
    // The generic argument holds only a type name and the address of a local variable. The name
    // must therefore match the variable's type, and the channel must read or copy the value before
    // asyncCall() returns.
    return asyncCall("copilotIpcCall", {kcopilot::IpcArgType, &argument}, receiver, member);
}

QString KCopilotClientProxy::getGuideContent(const QString& data, QObject* receiver, const QString& member,
                                             const QString& source, const QJsonValue& ext)
{
    return callService("get_guide_content", data, receiver, member, source, ext);
}

QString KCopilotClientProxy::getPromptTplList(const QString& data, QObject* receiver, const QString& member,
                                              const QString& source, const QJsonValue& ext)
{
    return callService("get_prompt_tpl_list", data, receiver, member, source, ext);
}

QString KCopilotClientProxy::getGuessTplList(const QString& data, QObject* receiver, const QString& member,
                                             const QString& source, const QJsonValue& ext)
{
    return callService("get_guess_tpl_list", data, receiver, member, source, ext);
}

QString KCopilotClientProxy::getChatSession(const QString& data, QObject* receiver, const QString& member,
                                            const QString& source, const QJsonValue& ext)
{
    return callService("get_chat_session", data, receiver, member, source, ext);
}

QString KCopilotClientProxy::sendCompletionMsg(const QString& data, QObject* receiver, const QString& member,
                                               const QString& source, const QJsonValue& ext)
{
    return callService("send_completion_msg", data, receiver, member, source, ext);
}

QString KCopilotClientProxy::chatMsgComment(const QString& data, QObject* receiver, const QString& member,
                                            const QString& source, const QJsonValue& ext)
{
    return callService("chat_msg_comment", data, receiver, member, source, ext);
}

#include "moc_KCopilotClientProxy.cpp"
