#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// A descriptor that becomes readable when the kernel signals something: an event, the end of a process, or a
// change in a file.
using KernelHandle = int;

// A flag that threads can wait for. An automatic event is reset when one waiting thread has continued; a
// manual event stays set. All processes of the user share the event with the same name. It is deleted and
// reset when no process uses it any more, even if the last one was killed.
class CORVANE_EXPORT KernelEvent
{
public:
    enum class Reset { Automatic, Manual };

    explicit KernelEvent(Reset reset = Reset::Automatic);
    explicit KernelEvent(const QString& name, Reset reset = Reset::Automatic);
    ~KernelEvent();
    Q_DISABLE_COPY(KernelEvent)

    // Returns whether any process has an event with this name.
    static bool exists(const QString& name);

    // Returns whether the event could be created. If not, wait() can't be used.
    bool isValid() const { return m_handle >= 0; }

    void set();
    void reset();
    // Waits until the event is set. Returns false if it isn't set in time. If `milliseconds` is negative,
    // waits without a limit.
    bool wait(int milliseconds = -1);

    KernelHandle handle() const { return m_handle; }

private:
    KernelEvent(KernelHandle handle, Reset reset);

    KernelHandle m_handle;
    Reset m_reset;
};

// Completes a wait after the handle was signalled: resets an automatic event. Returns false if another thread
// has reset it first.
bool passSignalled(KernelHandle handle);
CORVANE_TEST_EXPORT bool isSignalled(KernelHandle handle, int milliseconds);
bool isEitherSignalled(KernelHandle first, KernelHandle second, int milliseconds);

} // namespace platform
