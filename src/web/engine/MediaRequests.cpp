/*
 * Answers a request at once if the policy decides it, and otherwise keeps it under a new ID until
 * answer() or clear() removes it.
 */
#include "web/engine/MediaRequests.h"

int MediaRequests::add(const Policy& policy, quint32 permissions, Answer answer)
{
    if (!policy.isOn || policy.allowsAll) {
        answer(policy.isOn ? permissions : 0);
        return -1;
    }
    m_requests[++m_lastId] = {permissions, std::move(answer)};
    return m_lastId;
}

bool MediaRequests::answer(int id, bool allow, quint32 permissions)
{
    // The request leaves the map before its callback runs, so an ID can't be answered twice.
    const auto request = m_requests.extract(id);
    if (request.empty())
        return false;
    // If 6 was requested and 3 is allowed, the callback gets 2, the common bit.
    request.mapped().answer(allow ? permissions & request.mapped().permissions : 0);
    return true;
}
