#pragma once

#include "platform/krt/KCommonEvent.h"

// An event with which the JavaScript core runs code on the GUI thread. Post it to the application object.
// Events of other classes can have the same number and another meaning.
class CORVANE_TEST_EXPORT JSCoreEvent : public KCommonEvent
{
public:
    static constexpr int Number = 0x806A;

    JSCoreEvent()
        : KCommonEvent(Number)
    {}

    // Runs the code. Returns false if it couldn't be run.
    virtual bool run() = 0;
};
