#pragma once

#include <QtGlobal>

#include <functional>
#include <map>

namespace apache::thrift::transport {
class TMemoryBuffer;
}

// Calls that wait for their responses, keyed by sequence ID. The buffers belong to the callers.
class KIPCPendingCalls
{
public:
    using Callback = std::function<void()>;
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    void add(quint32 id, const Callback& callback, Buffer* answer) { m_calls[id] = {callback, answer}; }
    bool contains(quint32 id) const { return m_calls.count(id) > 0; }
    void clear() { m_calls.clear(); }
    // If the call exists, writes the response into its buffer and runs its callback, which may delete this
    // object. The callback's exceptions aren't caught.
    void complete(quint32 id, const char* payload, quint32 size);

private:
    struct Call
    {
        Callback callback;
        Buffer* answer;
    };

    std::map<quint32, Call> m_calls;
};

// Returns the next ID for a call, which is never 0.
inline quint32 callIdAfter(quint32 id)
{
    return id + 1 == 0 ? 1 : id + 1;
}
