#pragma once

#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The functions "ShowDialog" and "ShowDialogEx", with which pages open other pages in dialogs. The second
// one has more parameters for the dialog's window.
struct DialogCalls
{
    enum Kind { ShowDialog, ShowDialogEx };

    static void describe(Kind kind, qint32 id, IJSPropertyList* members);
    // Opens the dialog. Sets `result` to true, or leaves it unchanged if no dialog was opened.
    static void invoke(Kind kind, const JSContextEnv& caller, const JSApiArguments& arguments,
                       KJSVariant* result);
};
