#pragma once

#include "platform/krt/KCommonEvent.h"

// What the JavaScript core wants done on the GUI thread: posted to the application object, which does it.
// Events of another class may have the same number, and mean something else.
class CORVANE_TEST_EXPORT JSCoreEvent : public KCommonEvent
{
public:
    static constexpr int Number = 0x806A;

    JSCoreEvent()
        : KCommonEvent(Number)
    {}

    // False when nobody could do it.
    virtual bool run() = 0;
};
