#pragma once

#include "platform/Export.h"

#include <QAction>

// The base of actions that paint themselves.
class CORVANE_EXPORT KAction : public QAction
{
    Q_OBJECT

public:
    using QAction::QAction;
};
