/*
 * Loads the client library once and calls its exported functions through pointers. The other
 * methods call init() themselves, so callers needn't do so first. m_library keeps the reference to
 * the library whose functions the pointers refer to.
 */
#include "assistant/KCopilotClientModule.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "runtime/KxLoggerLite.h"

#include <QLibrary>

static void log(const char* information)
{
    const QString line = QStringLiteral("function: %1, info: %2");
    KxLoggerLite::writeInfo("KCopilotClientModule", line.arg("KCopilotClientModule::init", information));
}

bool KCopilotClientModule::init()
{
    // The flag is set before the attempt, so a failure is final for this object: the first call
    // goes on, and the second returns m_ready, which is still false.
    if (std::exchange(m_initialised, true))
        return m_ready;
    KLibraries* const libraries = KLibraries::getInstance();
    if (!libraries ||
        !libraries->loadPluginByDllName("kcopilotsdk", "kcopilotclient", "./addons/kcopilotsdk")) {
        log("load fail");
        return false;
    }
    m_library = libraries->itemref("kcopilotclient");
    if (!m_library) {
        log("get nullptr item");
        return false;
    }
    m_createSessionChannel =
        corvane::functionOf<decltype(m_createSessionChannel)>(m_library, "CreateCopilotSessionChannel");
    m_destroyChannel = corvane::functionOf<decltype(m_destroyChannel)>(m_library, "DestroyCopilotChannel");
    // The last two functions only have to exist; their addresses aren't kept. The history function
    // isn't checked here, so session channels work without it.
    m_ready = m_createSessionChannel && m_destroyChannel && m_library->resolve("GetErrorMessage") &&
              m_library->resolve("InitErrorMessageResource");
    return m_ready;
}

kcopilot::IChannel* KCopilotClientModule::createSessionChannel()
{
    return init() ? m_createSessionChannel() : nullptr;
}

kcopilot::IChannel* KCopilotClientModule::createMsgHistoryChannel()
{
    if (!init())
        return nullptr;
    // Looked up on first use. If the lookup fails, the pointer stays null and the next call tries
    // again.
    if (!m_createMsgHistoryChannel) {
        m_createMsgHistoryChannel = corvane::functionOf<decltype(m_createMsgHistoryChannel)>(
            m_library, "CreateCopilotMsgHistoryChannel");
    }
    return m_createMsgHistoryChannel ? m_createMsgHistoryChannel() : nullptr;
}

void KCopilotClientModule::destroyChannel(kcopilot::IChannel* channel)
{
    if (init())
        m_destroyChannel(channel);
}
