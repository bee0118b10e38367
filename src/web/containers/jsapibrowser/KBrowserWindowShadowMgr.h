#pragma once

#include "platform/Export.h"

#include <QPointer>

#include <map>

class KBrowserDialog;

// Which dialogs show which browsers, and what their pages have set for them. One for the process; GUI thread.
class CORVANE_EXPORT KBrowserWindowShadowMgr
{
public:
    struct DialogRecord
    {
        QPointer<KBrowserDialog> dialog; // null until there is one
        bool isEscapeDisabled = false;
    };

    static KBrowserWindowShadowMgr& instance();

    // Made when it is first asked for: pages may say what they want before their dialog knows them.
    DialogRecord& dialogRecord(int browserId);
    void removeDialogRecord(int browserId);

private:
    std::map<int, DialogRecord> m_records;
};
