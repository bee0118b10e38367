#pragma once

#include "platform/Export.h"

#include <QAction>

// What the actions that paint themselves have in common.
class CORVANE_EXPORT KAction : public QAction
{
    Q_OBJECT

public:
    using QAction::QAction;
};
