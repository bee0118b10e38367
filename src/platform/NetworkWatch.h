#pragma once

#include "platform/Export.h"

#include <functional>
#include <memory>

namespace platform {

// Returns whether this machine has a connection to the internet: a default route over an active adapter. If
// that is unknown, returns true.
CORVANE_EXPORT bool isConnectedToInternet();

// Calls a function whenever the machine's network has changed, on the thread that has created the object.
class CORVANE_TEST_EXPORT NetworkWatch
{
public:
    explicit NetworkWatch(std::function<void()> changed);
    ~NetworkWatch();
    NetworkWatch(const NetworkWatch&) = delete;
    NetworkWatch& operator=(const NetworkWatch&) = delete;

    // Returns false if the system doesn't report changes.
    bool isValid() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
