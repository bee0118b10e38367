#pragma once

#include "web/engine/KJSVariant.h"

// The events that the core can handle.
enum JSCoreEventId : qint32 {
    // Runs the first string as a script in the browser's page. Native code uses it on its own thread to
    // notify the page.
    JSCoreEvent_RunScript = 1,
};

// An event that the core must handle on the GUI thread. The event decides which other members it uses.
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
