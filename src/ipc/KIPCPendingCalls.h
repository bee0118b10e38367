#pragma once

#include <QtGlobal>

#include <functional>
#include <map>

namespace apache::thrift::transport {
class TMemoryBuffer;
}

// Calls that wait for their answers, by sequence id. The answer buffers belong to the callers.
class KIPCPendingCalls
{
public:
    using Callback = std::function<void()>;
    using Buffer = apache::thrift::transport::TMemoryBuffer;

    void add(quint32 id, const Callback& callback, Buffer* answer) { m_calls[id] = {callback, answer}; }
    bool contains(quint32 id) const { return m_calls.count(id) > 0; }
    void clear() { m_calls.clear(); }
    // Loads the answer and calls back, for a call that is there. The callback may destroy this object; what
    // it throws is the caller's to catch.
    void complete(quint32 id, const char* payload, quint32 size);

private:
    struct Call
    {
        Callback callback;
        Buffer* answer;
    };

    std::map<quint32, Call> m_calls;
};

// 0 is never the id of a call.
inline quint32 callIdAfter(quint32 id)
{
    return id + 1 == 0 ? 1 : id + 1;
}
