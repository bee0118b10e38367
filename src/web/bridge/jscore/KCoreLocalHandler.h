#pragma once

#include "platform/Export.h"
#include "web/engine/host/IKJSLocalHandler.h"

// Handles the requests of the JavaScript core to the program: shows questions to the user, and passes
// events to the GUI thread.
class CORVANE_EXPORT KCoreLocalHandler : public IKJSLocalHandler
{
public:
    // Shows a message and waits for the user. Returns true for "OK" and "yes", and always for a warning.
    bool ShowMessageBox(const JSContextEnv& caller, const QString& text, KJCMessageBoxType type,
                        bool flag) override;
    // Posts an event to the GUI thread. Returns false without an application object. Thread-safe.
    bool PostJSCoreEvent(const JSCoreEventArgs& event) override;
    // Returns whether the current thread is the GUI thread. Returns false without an application object.
    // Thread-safe.
    bool InMainThread() override;

    QIcon* GetDevWindowIcon() override { return nullptr; }
    bool GetIsComponent() override { return false; }
    bool OnExecuteFinish() override { return false; }
};
