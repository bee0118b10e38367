#include "ServiceChannel.h"

#include "platform/krt/kcmc.h"

#include <QUrl>

// What the assistant's client resolves by name.

namespace {

kcopilot::IChannel* createChannel()
{
    const QString url = krt::kcmc::value("Assistant", "Url");
    // Chats and documents go there.
    return QUrl(url).scheme() == "https" ? new ServiceChannel(url) : nullptr;
}

} // namespace

extern "C" {

Q_DECL_EXPORT kcopilot::IChannel* CreateCopilotSessionChannel()
{
    return createChannel();
}

Q_DECL_EXPORT kcopilot::IChannel* CreateCopilotMsgHistoryChannel()
{
    return createChannel();
}

// It may be one of its own receivers that asks for it.
Q_DECL_EXPORT void DestroyCopilotChannel(kcopilot::IChannel* channel)
{
    delete static_cast<ServiceChannel*>(channel);
}

Q_DECL_EXPORT QString GetErrorMessage(const QString& code)
{
    return errorMessage(code);
}

// The texts come with the program's translations.
Q_DECL_EXPORT void InitErrorMessageResource() {}
}
