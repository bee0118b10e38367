#pragma once

#include "platform/Export.h"

#include <QRect>

namespace corvane {

// Functions about other programs' windows and about connections.
class CORVANE_EXPORT iCorvaneCommon
{
public:
    virtual ~iCorvaneCommon();

    // Finds the topmost window of any program that covers a whole screen. Sets `window` to its handle, and
    // `screen` to the screen's rectangle in screen pixels. Either pointer can be null.
    virtual bool findFullScreenWindow(quint64* window, QRect* screen) const = 0;
    // Returns whether web connections ignore certificate errors.
    virtual bool isHttpsBypassSslEnabled() const = 0;
    // Returns whether 32-bit and 64-bit programs have the same root certificates. Always false here.
    virtual bool isRootCertStoreConsistent() const = 0;
};

// Returns the only instance.
CORVANE_EXPORT iCorvaneCommon& getCorvaneCommonInst();

} // namespace corvane
