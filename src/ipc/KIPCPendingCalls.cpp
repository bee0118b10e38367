/*
 * Takes the call out of the map before running its callback, which may add calls.
 */
#include "ipc/KIPCPendingCalls.h"

#include "ipc/KIPCFrame.h"

void KIPCPendingCalls::complete(quint32 id, const char* payload, quint32 size)
{
    const auto found = m_calls.find(id);
    const Call call = std::move(found->second);
    m_calls.erase(found);
    load(*call.answer, payload, size);
    call.callback();
}
