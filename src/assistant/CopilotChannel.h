#pragma once

#include "assistant/KCopilotClientModule.h"

#include <optional>

// The channel of one proxy. The first call opens it. If that fails, later calls don't try again.
class CopilotChannel
{
public:
    using Create = kcopilot::IChannel* (KCopilotClientModule::*)();

    explicit CopilotChannel(Create create)
        : m_create(create)
    {}
    ~CopilotChannel()
    {
        if (m_channel)
            m_module->destroyChannel(m_channel);
    }
    CopilotChannel(const CopilotChannel&) = delete;
    CopilotChannel& operator=(const CopilotChannel&) = delete;

    kcopilot::IChannel* get()
    {
        if (!m_module) {
            m_module.emplace();
            m_channel = (*m_module.*m_create)();
        }
        return m_channel;
    }

private:
    const Create m_create;
    std::optional<KCopilotClientModule> m_module;
    kcopilot::IChannel* m_channel = nullptr;
};
