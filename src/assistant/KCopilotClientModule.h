#pragma once

#include <QSharedPointer>

class QLibrary;
namespace kcopilot {
class IChannel;
}

// Loads the add-on that communicates with the assistant's service. Each proxy has its own object. If the
// add-on isn't available, only a new object tries to load it again.
class KCopilotClientModule
{
public:
    // Loads the add-on if this is the first call. Returns whether it is available.
    bool init();

    // Returns null if the add-on isn't available.
    kcopilot::IChannel* createSessionChannel();
    // Returns null if the add-on isn't available.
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
