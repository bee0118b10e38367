#include "platform/krt/product.h"
#include "platform/krt/settings.h"

// Returns whether an entry is hidden. The administrator defines this in the machine's settings, for example
// with "HiddenEntries/entry/share/mydevice" = true. The user's settings are ignored.
extern "C" Q_DECL_EXPORT bool IsEntryNeedHide(const QString& id)
{
    return krt::KCommonSettings(QSettings::SystemScope).value("HiddenEntries/" + id).toBool();
}
