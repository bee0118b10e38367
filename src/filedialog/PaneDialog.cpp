#include "filedialog/PaneDialog.h"

PaneDialog::~PaneDialog() = default;
