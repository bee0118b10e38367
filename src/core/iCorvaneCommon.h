#pragma once

#include "platform/Export.h"

#include <QRect>

namespace corvane {

// Questions about other windows and about connections that programs ask through one object.
class CORVANE_EXPORT iCorvaneCommon
{
public:
    virtual ~iCorvaneCommon();

    // The topmost window of any program that covers a whole screen, and that screen, both in the screen's own
    // pixels. Either pointer may be null.
    virtual bool findFullScreenWindow(quint64* window, QRect* screen) const = 0;
    // Whether web connections ignore certificate errors.
    virtual bool isHttpsBypassSslEnabled() const = 0;
    // Whether programs of every word size see the same root certificates. There are no such views here:
    // false.
    virtual bool isRootCertStoreConsistent() const = 0;
};

// The process has one.
CORVANE_EXPORT iCorvaneCommon& getCorvaneCommonInst();

} // namespace corvane
