#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Something that the kernel signals: an event, the end of a process, a change in a file. A descriptor that
// becomes readable when signalled.
using KernelHandle = int;

// A flag that threads wait for. An automatic one lets one waiter through and is down again; a manual one
// stays up. One with a name is the same for all processes of the user; it is down again and gone when the
// last of them lets go of it, however that happens.
class CORVANE_EXPORT KernelEvent
{
public:
    enum class Reset { Automatic, Manual };

    explicit KernelEvent(Reset reset = Reset::Automatic);
    explicit KernelEvent(const QString& name, Reset reset = Reset::Automatic);
    ~KernelEvent();
    Q_DISABLE_COPY(KernelEvent)

    // Whether any process has the event of that name.
    static bool exists(const QString& name);

    // False when there was no event to be had; then nothing can be waited for.
    bool isValid() const { return m_handle >= 0; }

    void set();
    void reset();
    // False when the time passes first; a negative time waits without end.
    bool wait(int milliseconds = -1);

    KernelHandle handle() const { return m_handle; }

private:
    KernelEvent(KernelHandle handle, Reset reset);

    KernelHandle m_handle;
    Reset m_reset;
};

// What a wait on the handle has to do once it is signalled: takes an automatic event down. False when another
// waiter was quicker.
bool passSignalled(KernelHandle handle);
CORVANE_TEST_EXPORT bool isSignalled(KernelHandle handle, int milliseconds);
bool isEitherSignalled(KernelHandle first, KernelHandle second, int milliseconds);

} // namespace platform
