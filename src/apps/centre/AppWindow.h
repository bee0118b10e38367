#pragma once

#include "platform/Export.h"

#include <QVariantMap>

class KAppContext;
class QWidget;

// Creates the window in which an app runs. `description` is for KAppWidgetFactory. Returns null if the window
// can't be created. The app manager's add-on finds this function by its name.
extern "C" CORVANE_PART_EXPORT QWidget* corvane_createAppWindow(const QVariantMap& description,
                                                                QWidget* parent, const KAppContext& context);
