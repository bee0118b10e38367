#pragma once

#include "platform/Export.h"

#include <QWidget>

namespace corvane {

// Tells the user that a feature needs the full installation: whether it is being installed, is available
// after the next start, or isn't available at all.
class CORVANE_EXPORT NuvoVersionHelper
{
public:
    // Shows the message and returns the dialog's result. If startsUpdater is true, starts the suite's updater
    // to install what is missing.
    static int showNeedUpateFullPackMsgBox(WId owner, bool startsUpdater);
    static int showNeedUpateFullPackMsgBox(QWidget* parent, bool startsUpdater);
};

} // namespace corvane
