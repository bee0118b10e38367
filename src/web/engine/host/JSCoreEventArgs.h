#pragma once

#include "web/engine/KJSVariant.h"

// The events that the core knows.
enum JSCoreEventId : qint32 {
    // Runs the first text as a script in the browser's page. So native code that works on a thread of its own
    // tells the page that it has finished.
    JSCoreEvent_RunScript = 1,
};

// What the core has to do on the GUI thread. What else than the event and its browser counts is the event's
// affair.
struct JSCoreEventArgs
{
    qint32 eventId = 0;
    qint32 browserId = -1;
    qint64 frameId = -1;
    qint32 values[3] = {};
    QString texts[2];
    KJSVariantList arguments;
    qint32 options[2] = {};
};
