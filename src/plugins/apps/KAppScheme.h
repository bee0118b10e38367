#pragma once

#include "platform/Export.h"

#include <QObject>

// One way of starting an app, such as one of its functions. The app manager's add-on implements it.
class CORVANE_EXPORT KAppScheme : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    virtual QString schemeKey() const = 0;
};
