#pragma once

#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// "ShowDialog" and "ShowDialogEx", with which pages open others in dialogs. The second one knows more of the
// dialog's window.
struct DialogCalls
{
    enum Kind { ShowDialog, ShowDialogEx };

    static void describe(Kind kind, qint32 id, IJSPropertyList* members);
    // The result is true, or nothing when there is no dialog.
    static void invoke(Kind kind, const JSContextEnv& caller, const JSApiArguments& arguments,
                       KJSVariant* result);
};
