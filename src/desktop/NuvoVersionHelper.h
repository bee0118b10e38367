#pragma once

#include "platform/Export.h"

#include <QWidget>

namespace corvane {

// Tells the user that a feature needs the full installation: whether it is being installed, works after the
// next start, or isn't available.
class CORVANE_EXPORT NuvoVersionHelper
{
public:
    // With startsUpdater the suite's updater fetches it, if it isn't there. The answer is the dialog's.
    static int showNeedUpateFullPackMsgBox(WId owner, bool startsUpdater);
    static int showNeedUpateFullPackMsgBox(QWidget* parent, bool startsUpdater);
};

} // namespace corvane
