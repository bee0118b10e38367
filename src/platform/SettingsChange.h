#pragma once

#include "platform/KernelEvent.h"
#include "platform/Settings.h"

#include <memory>

namespace platform {

// Something to wait for that is signalled when the settings' file has changed, whichever process changed it. Owned by who
// waits; needs no event loop.
class CORVANE_EXPORT SettingsChange
{
public:
    // Watches where the settings object stands now, with everything below, in that object's scope.
    explicit SettingsChange(const Settings& place);
    ~SettingsChange();
    Q_DISABLE_COPY(SettingsChange)

    // False when the system has no watch to give; then nothing is ever signalled.
    bool isValid() const;
    KernelHandle handle() const;

    // Takes the signal down. Whether the watched part has changed since the last call.
    bool take();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
