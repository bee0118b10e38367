#pragma once

#include "web/engine/host/ScriptValues.h"

class IUnknown;
class QIcon;

enum KJCMessageBoxType { KJCMessageBox_Warning, KJCMessageBox_Information, KJCMessageBox_Question };

struct JSCoreEventArgs;

// The services that the program offers the JavaScript core for its browsers. GUI thread only, except
// InMainThread().
class IKJSLocalHandler
{
public:
    virtual ~IKJSLocalHandler() = default;

    virtual bool ShowMessageBox(const JSContextEnv& caller, const QString& text, KJCMessageBoxType type,
                                bool flag) = 0;
    virtual bool PostJSCoreEvent(const JSCoreEventArgs& event) = 0;
    virtual QIcon* GetDevWindowIcon() = 0;
    virtual bool GetIsComponent() = 0;
    virtual bool InMainThread() = 0;
    virtual bool OnExecuteFinish() = 0;
};
