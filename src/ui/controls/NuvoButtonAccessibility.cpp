/*
 * Registers AccessibleButton as what screen readers get for a NuvoButton.
 */
#include "ui/controls/AccessibleButton.h"
#include "ui/controls/NuvoButtonPrivate.h"
#include "ui/draw/AccessibleFactory.h"

void NuvoButton::Private::tellScreenReaders()
{
    installAccessibleFactory<NuvoButton, AccessibleButton>();
}
