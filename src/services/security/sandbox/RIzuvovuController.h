#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Puts this process into the sandbox, where the product and the kept configuration want that, and reports
// what the sandbox tells. The application object calls it in this order, on the GUI thread.
class IRIzuvovuController
{
public:
    // False: the program runs without a sandbox.
    virtual bool exec(const QString& productId, const QString& appName) = 0;
    virtual void enableBroker() = 0;
    // When the program is about to quit; never waits longer than 200 ms.
    virtual void shutdown() = 0;
    // Keeps what the online parameters or the remote configuration say for the next start.
    virtual void updateSwitch() = 0;
    virtual void disableBroker() = 0;

protected:
    ~IRIzuvovuController() = default;
};

// The one of the process; never null.
CORVANE_EXPORT IRIzuvovuController* GetSandboxController();

} // namespace corvane
