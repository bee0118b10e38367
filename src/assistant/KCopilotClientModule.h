#pragma once

#include <QSharedPointer>

class QLibrary;
namespace kcopilot {
class IChannel;
}

// The add-on that speaks to the assistant's service. Each proxy has one of its own; where the add-on was
// missing, only a new one looks again.
class KCopilotClientModule
{
public:
    // Loads the add-on with the first call.
    bool init();

    // Null when there is none to have.
    kcopilot::IChannel* createSessionChannel();
    kcopilot::IChannel* createMsgHistoryChannel();
    void destroyChannel(kcopilot::IChannel* channel);

private:
    using CreateChannel = kcopilot::IChannel* (*)();

    bool m_initialised = false;
    bool m_ready = false;
    QSharedPointer<QLibrary> m_library;
    CreateChannel m_createSessionChannel = nullptr;
    CreateChannel m_createMsgHistoryChannel = nullptr;
    void (*m_destroyChannel)(kcopilot::IChannel*) = nullptr;
};
