#pragma once

#include "platform/KernelEvent.h"
#include "platform/Settings.h"

#include <memory>

namespace platform {

// Provides a handle that is signalled when a part of the settings has changed, in this or another process.
// Owned by the caller. Needs no event loop.
class CORVANE_EXPORT SettingsChange
{
public:
    // Watches the current group of `place` and everything under it, in that object's scope.
    explicit SettingsChange(const Settings& place);
    ~SettingsChange();
    Q_DISABLE_COPY(SettingsChange)

    // Returns false if the system can't watch the settings. Then the handle is never signalled.
    bool isValid() const;
    KernelHandle handle() const;

    // Resets the handle. Returns whether the watched part has changed since the last call.
    bool take();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
