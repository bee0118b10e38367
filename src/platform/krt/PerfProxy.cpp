#include "platform/krt/PerfProxy.h"

#include <chrono>
#include <cstdio>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include <sys/syscall.h>
#include <unistd.h>

namespace PerfProxy {

namespace {

std::string quoted(const std::string& text)
{
    std::string result = "\"";
    for (const char character : text) {
        if (character == '"' || character == '\\')
            result += '\\';
        result += character;
    }
    return result + '"';
}

// The file with the recorded events, one per line. Never closed, because periods can end until the process
// has ended.
class Trace
{
public:
    static Trace& instance()
    {
        static auto* trace = new Trace;
        return *trace;
    }

    quint16 numberOf(const char* name)
    {
        std::lock_guard lock(m_mutex);
        const auto [entry, isNew] = m_numbers.try_emplace(name, quint16(m_names.size()));
        if (isNew)
            m_names.push_back(quoted(name));
        return entry->second;
    }

    void write(char phase, quint16 name)
    {
        using namespace std::chrono;
        const auto now = duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
        std::lock_guard lock(m_mutex);
        if (!m_file || name >= m_names.size())
            return;
        std::fprintf(m_file, "{\"ph\":\"%c\",\"ts\":%lld,\"pid\":%d,\"tid\":%ld,\"name\":%s},\n", phase,
                     static_cast<long long>(now), int(::getpid()), ::syscall(SYS_gettid),
                     m_names[name].c_str());
        std::fflush(m_file);
    }

private:
    Trace()
    {
        const char* path = std::getenv("CORVANE_TRACE");
        m_file = path && *path ? std::fopen(path, "ae") : nullptr;
        // The format allows omitting the closing bracket, so the file is valid after a crash, too.
        if (m_file && std::ftell(m_file) == 0)
            std::fputs("[\n", m_file);
    }

    std::mutex m_mutex;
    std::FILE* m_file = nullptr;
    std::unordered_map<std::string, quint16> m_numbers;
    std::vector<std::string> m_names;
};

bool isTraceWanted()
{
    const char* path = std::getenv("CORVANE_TRACE");
    return path && *path;
}

} // namespace

std::atomic<bool> g_perfToolEnabled{isTraceWanted()};

KEnvState::KEnvState(const char* name, const char* secondName)
    : first(Trace::instance().numberOf(name))
    , second(Trace::instance().numberOf(secondName))
{}

void PerfLogBegin(int, quint16 first, quint16)
{
    Trace::instance().write('B', first);
}

void PerfLogBegin2(int kind, const char* name, const char* secondName, quint16* first, quint16* second)
{
    *first = Trace::instance().numberOf(name);
    *second = Trace::instance().numberOf(secondName);
    PerfLogBegin(kind, *first, *second);
}

void PerfLogEnd(bool began, quint16 first, quint16)
{
    if (began)
        Trace::instance().write('E', first);
}

} // namespace PerfProxy
