/*
 * Accepts every path for dialogs that don't override the check.
 */
#include "filedialog/PaneDialog.h"

PaneDialog::~PaneDialog() = default;

bool PaneDialog::allowsSaving(const QString&)
{
    return true;
}
