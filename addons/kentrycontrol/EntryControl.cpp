#include "platform/krt/settings.h"

// Who runs the machine decides it, in the machine's settings: "HiddenEntries/entry/share/mydevice" is true.
// What a user's own settings say doesn't count.
extern "C" Q_DECL_EXPORT bool IsEntryNeedHide(const QString& id)
{
    return krt::KCommonSettings(QSettings::SystemScope).value("HiddenEntries/" + id).toBool();
}
