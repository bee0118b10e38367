#include "web/bridge/dispatch/PageTurns.h"

#include "platform/PerApplication.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/PageLimits.h"

#include <algorithm>

namespace corvane {

PageTurns* PageTurns::instance()
{
    return perApplication<PageTurns>();
}

PageTurns::PageTurns(QObject* parent)
    : QObject(parent)
{
    m_clock.start();
    m_pause.setSingleShot(true);
    m_pause.callOnTimeout(this, &PageTurns::runNext);
}

bool PageTurns::run(QObject* asker, int size, std::function<void()> call)
{
    auto waiting = std::find_if(m_waiting.begin(), m_waiting.end(),
                                [asker](const Asker& other) { return other.object == asker; });
    if (size + (waiting == m_waiting.end() ? 0 : waiting->size) > limits::LongestMessage) {
        KxLoggerLite::writeWarning("kwebview", "a page has made too many calls");
        return false;
    }
    if (waiting == m_waiting.end())
        waiting = m_waiting.insert(m_waiting.end(), {asker});
    waiting->size += size;
    waiting->calls.push_back({size, std::move(call)});
    if (!m_pause.isActive())
        runNext();
    return true;
}

void PageTurns::runNext()
{
    if (m_waiting.empty())
        return;
    Asker asker = std::move(m_waiting.front());
    m_waiting.pop_front();
    const Call call = std::move(asker.calls.front());
    asker.calls.pop_front();
    asker.size -= call.size;
    const QPointer<QObject> object = asker.object;
    if (object && !asker.calls.empty())
        m_waiting.push_back(std::move(asker));
    // The call can show a dialog, during which the others run, too. That time doesn't count.
    planNext();
    const int loopTurns = m_loopTurns;
    QMetaObject::invokeMethod(
        this, [this] { ++m_loopTurns; }, Qt::QueuedConnection);
    const qint64 start = m_clock.nsecsElapsed();
    const QPointer<PageTurns> self = this;
    if (object)
        call.run();
    if (!self || m_loopTurns != loopTurns)
        return;
    m_paidUntil = qMax(m_paidUntil, start) + 2 * (m_clock.nsecsElapsed() - start);
    planNext();
}

void PageTurns::planNext()
{
    const qint64 pause = (m_paidUntil - m_clock.nsecsElapsed()) / 1'000'000 - limits::CallTime;
    if (pause > 0 || !m_waiting.empty())
        m_pause.start(int(qMax<qint64>(0, pause)));
}

} // namespace corvane
