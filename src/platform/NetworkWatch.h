#pragma once

#include "platform/Export.h"

#include <functional>
#include <memory>

namespace platform {

// Whether this machine has a way into the internet: a default route over an adapter that is up. Where the
// system doesn't tell, it has.
CORVANE_EXPORT bool isConnectedToInternet();

// Calls back, on the thread that made it, each time something about the machine's network has changed.
class CORVANE_TEST_EXPORT NetworkWatch
{
public:
    explicit NetworkWatch(std::function<void()> changed);
    ~NetworkWatch();
    NetworkWatch(const NetworkWatch&) = delete;
    NetworkWatch& operator=(const NetworkWatch&) = delete;

    // False where the system doesn't tell of changes.
    bool isValid() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
