#pragma once

#include "platform/Export.h"
#include "web/engine/host/IKJSLocalHandler.h"

// What the JavaScript core asks of this program: questions for the user, and the way to the GUI thread.
class CORVANE_EXPORT KCoreLocalHandler : public IKJSLocalHandler
{
public:
    // Waits for the user. True for "OK" and "yes"; a warning is always agreed to.
    bool ShowMessageBox(const JSContextEnv& caller, const QString& text, KJCMessageBoxType type,
                        bool flag) override;
    // These two from any thread. False without an application object.
    bool PostJSCoreEvent(const JSCoreEventArgs& event) override;
    bool InMainThread() override;

    QIcon* GetDevWindowIcon() override { return nullptr; }
    bool GetIsComponent() override { return false; }
    bool OnExecuteFinish() override { return false; }
};
