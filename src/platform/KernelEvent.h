#pragma once

#include "platform/Export.h"

#include <QtCore/qglobal.h>

namespace platform {

// Something that the kernel signals: an event, the end of a process, a change in a file. A descriptor that
// becomes readable when signalled.
using KernelHandle = int;

// A flag that threads wait for. An automatic one lets one waiter through and is down again; a manual one
// stays up.
class CORVANE_EXPORT KernelEvent
{
public:
    enum class Reset { Automatic, Manual };

    explicit KernelEvent(Reset reset = Reset::Automatic);
    ~KernelEvent();
    Q_DISABLE_COPY(KernelEvent)

    void set();
    void reset();
    // False when the time passes first; a negative time waits without end.
    bool wait(int milliseconds = -1);

    KernelHandle handle() const { return m_handle; }

private:
    KernelHandle m_handle;
    Reset m_reset;
};

// What a wait on the handle has to do once it is signalled: takes an automatic event down. False when another
// waiter was quicker.
CORVANE_EXPORT bool passSignalled(KernelHandle handle);
CORVANE_EXPORT bool isSignalled(KernelHandle handle, int milliseconds);

} // namespace platform
