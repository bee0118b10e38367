#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Starts the sandbox in this process if the product and the stored configuration enable it, and reports its
// messages. The application object calls the functions in the order of their declaration. GUI thread only.
class IRIzuvovuController
{
public:
    // Returns false if the program runs without a sandbox.
    virtual bool exec(const QString& productId, const QString& appName) = 0;
    virtual void enableBroker() = 0;
    // Called when the program is about to quit. Waits 200 ms at most.
    virtual void shutdown() = 0;
    // Stores the settings from the online parameters or the remote configuration for the next start.
    virtual void updateSwitch() = 0;
    virtual void disableBroker() = 0;

protected:
    ~IRIzuvovuController() = default;
};

// Returns the process's only instance, which is never null.
CORVANE_EXPORT IRIzuvovuController* GetSandboxController();

} // namespace corvane
