/*
 * Runs a callback on a background thread once a kernel handle is signalled, at most once for each
 * arm(). create() registers a copy of the handle with an epoll instance that all waits share, and
 * arm() enables its event. The woken thread finds the state by its key, makes sure that another
 * thread waits, and then runs the callback if the wait is still armed. The mutex of a state guards
 * `armed` and `running`, m_mutex guards the table and the thread count, and no thread holds both.
 */
#include "platform/ThreadPoolWait.h"

#include <condition_variable>
#include <mutex>
#include <system_error>
#include <thread>
#include <unordered_map>

#include <fcntl.h>
#include <sys/epoll.h>
#include <unistd.h>

namespace platform {

struct ThreadPoolWait::State
{
    KernelHandle handle;
    // A copy of the descriptor, because several waits can share a handle.
    int watched;
    quint64 key;
    Callback callback;

    std::mutex mutex;
    std::condition_variable finished;
    bool armed = false;
    // A count, because a callback can arm its wait again and so overlap with the next call.
    int running = 0;

    ~State() { ::close(watched); }
};

namespace {

// Threads that wait for all handles together. The thread that is woken runs the callback, and another one
// always continues to wait.
class WaitingThreads
{
public:
    // Never destroyed, because its threads wait until the process has ended.
    static WaitingThreads& instance()
    {
        static auto* threads = new WaitingThreads;
        return *threads;
    }

    bool add(const std::shared_ptr<ThreadPoolWait::State>& state)
    {
        std::lock_guard lock(m_mutex);
        // Keys aren't reused, so a late event of a removed wait finds no state instead of a wrong
        // one.
        state->key = ++m_lastKey;
        epoll_event event{};
        // Without EPOLLIN, readiness to read isn't reported until arm() asks for it.
        event.events = EPOLLONESHOT;
        event.data.u64 = state->key;
        if (::epoll_ctl(m_epoll, EPOLL_CTL_ADD, state->watched, &event) != 0)
            return false;
        m_states.emplace(state->key, state);
        return keepOneWaiting();
    }

    // Removes the registration explicitly, because closing the copy wouldn't end it while the
    // original descriptor is open.
    void remove(ThreadPoolWait::State& state)
    {
        std::lock_guard lock(m_mutex);
        ::epoll_ctl(m_epoll, EPOLL_CTL_DEL, state.watched, nullptr);
        m_states.erase(state.key);
    }

    void watch(ThreadPoolWait::State& state, bool on)
    {
        epoll_event event{};
        event.events = on ? EPOLLIN | EPOLLONESHOT : EPOLLONESHOT;
        event.data.u64 = state.key;
        ::epoll_ctl(m_epoll, EPOLL_CTL_MOD, state.watched, &event);
    }

private:
    // More threads would be useful only if many callbacks run at the same time.
    static constexpr int MaximumWaiting = 4;

    bool keepOneWaiting()
    {
        if (m_waiting > 0)
            return true;
        try {
            std::thread([this] { work(); }).detach();
            ++m_waiting;
            return true;
        } catch (const std::system_error&) {
            return false;
        }
    }

    void work()
    {
        for (;;) {
            epoll_event event;
            if (::epoll_wait(m_epoll, &event, 1, -1) != 1)
                continue;
            std::shared_ptr<ThreadPoolWait::State> state;
            {
                std::lock_guard lock(m_mutex);
                const auto place = m_states.find(event.data.u64);
                // This thread still counts as waiting, so m_waiting stays unchanged.
                if (place == m_states.end())
                    continue;
                state = place->second;
                // Done before the callback, which may block for long while other handles need a
                // waiting thread.
                --m_waiting;
                keepOneWaiting();
            }
            call(*state);
            // Possibly the last reference, so the state is destroyed before m_mutex is locked.
            state.reset();
            std::lock_guard lock(m_mutex);
            // With four threads already waiting, a fifth that returns from its callback ends here.
            if (m_waiting >= MaximumWaiting)
                return;
            ++m_waiting;
        }
    }

    void call(ThreadPoolWait::State& state)
    {
        {
            std::lock_guard lock(state.mutex);
            if (!state.armed)
                return;
            // The event was delivered once and is now disabled, so a wait that stays armed must
            // enable it again.
            if (!passSignalled(state.handle)) {
                watch(state, true);
                return;
            }
            state.armed = false;
            ++state.running;
        }
        // Runs without the mutex, so the callback may call arm() or disarm() itself.
        state.callback();
        std::lock_guard lock(state.mutex);
        --state.running;
        state.finished.notify_all();
    }

    const int m_epoll = ::epoll_create1(EPOLL_CLOEXEC);
    std::mutex m_mutex;
    std::unordered_map<quint64, std::shared_ptr<ThreadPoolWait::State>> m_states;
    quint64 m_lastKey = 0;
    int m_waiting = 0;
};

} // namespace

std::unique_ptr<ThreadPoolWait> ThreadPoolWait::create(KernelHandle handle, Callback callback)
{
    const int watched = ::fcntl(handle, F_DUPFD_CLOEXEC, 0);
    if (watched < 0)
        return nullptr;
    // Created only after the copy succeeded, because ~State() closes `watched` unconditionally.
    auto state = std::make_shared<State>();
    state->handle = handle;
    state->watched = watched;
    state->callback = std::move(callback);
    if (!WaitingThreads::instance().add(state))
        return nullptr;
    return std::unique_ptr<ThreadPoolWait>(new ThreadPoolWait(std::move(state)));
}

ThreadPoolWait::ThreadPoolWait(std::shared_ptr<State> state)
    : m_state(std::move(state))
{}

// Doesn't wait for a running callback; the working thread's reference keeps the state alive until
// it returns.
ThreadPoolWait::~ThreadPoolWait()
{
    disarm();
    WaitingThreads::instance().remove(*m_state);
}

void ThreadPoolWait::arm()
{
    std::lock_guard lock(m_state->mutex);
    m_state->armed = true;
    WaitingThreads::instance().watch(*m_state, true);
}

void ThreadPoolWait::disarm()
{
    std::lock_guard lock(m_state->mutex);
    m_state->armed = false;
    WaitingThreads::instance().watch(*m_state, false);
}

// Call disarm() first if no further callback may start. Calling this from the callback itself
// would block forever, since its own run is counted.
void ThreadPoolWait::waitForCallbacks()
{
    std::unique_lock lock(m_state->mutex);
    m_state->finished.wait(lock, [this] { return m_state->running == 0; });
}

} // namespace platform
