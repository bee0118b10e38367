#include "ServiceChannel.h"

#include "platform/krt/kcmc.h"

#include <QUrl>

// The functions that the assistant's client resolves by name.

namespace {

kcopilot::IChannel* createChannel()
{
    const QString url = krt::kcmc::value("Assistant", "Url");
    // Only https, because chats and documents are sent there.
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

Q_DECL_EXPORT void DestroyCopilotChannel(kcopilot::IChannel* channel)
{
    delete static_cast<ServiceChannel*>(channel);
}

Q_DECL_EXPORT QString GetErrorMessage(const QString& code)
{
    return errorMessage(code);
}

// Does nothing, because the texts are in the program's translations.
Q_DECL_EXPORT void InitErrorMessageResource() {}
}
