#pragma once

#include "platform/Export.h"

#include <QPointer>

#include <map>

class KBrowserDialog;

// Stores which dialog shows which browser, and the settings that its page has made. There is one object for
// the process. GUI thread only.
class CORVANE_EXPORT KBrowserWindowShadowMgr
{
public:
    struct DialogRecord
    {
        QPointer<KBrowserDialog> dialog; // null if there is none yet
        bool isEscapeDisabled = false;
    };

    static KBrowserWindowShadowMgr& instance();

    // Returns the browser's record. Creates it if there is none, because pages can make settings before their
    // dialog exists.
    DialogRecord& dialogRecord(int browserId);
    void removeDialogRecord(int browserId);

private:
    std::map<int, DialogRecord> m_records;
};
