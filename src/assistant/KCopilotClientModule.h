#pragma once

#include "assistant/CopilotIpc.h"

#include <QSharedPointer>

class QLibrary;

// Loads the add-on that communicates with the assistant's service. Each proxy has its own object. If the
// add-on isn't available, only a new object tries to load it again.
class KCopilotClientModule
{
public:
    // Loads the add-on if this is the first call. Returns whether it is available.
    bool init();

    // Creates a channel, or returns null if the add-on isn't available.
    kcopilot::IChannel* createSessionChannel();
    // Creates a channel, or returns null if the add-on isn't available.
    kcopilot::IChannel* createMsgHistoryChannel();
    void destroyChannel(kcopilot::IChannel* channel);

private:
    bool m_initialised = false;
    bool m_ready = false;
    QSharedPointer<QLibrary> m_library;
    decltype(&CreateCopilotSessionChannel) m_createSessionChannel = nullptr;
    decltype(&CreateCopilotMsgHistoryChannel) m_createMsgHistoryChannel = nullptr;
    decltype(&DestroyCopilotChannel) m_destroyChannel = nullptr;
};
