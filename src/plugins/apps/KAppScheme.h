#pragma once

#include "platform/Export.h"

#include <QObject>

// One way to start an app, such as one of its functions. Implemented by the app manager's add-on.
class CORVANE_EXPORT KAppScheme : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    virtual QString schemeKey() const = 0;
};
