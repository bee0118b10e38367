#pragma once

#include <QCoreApplication>
#include <QPointer>

// The one object of its class that lives as long as the application object, made on first use. Null without
// an application object. GUI thread. For classes of this library only: another one that includes this has an
// object of its own.
template<typename Object>
Object* perApplication()
{
    static QPointer<Object> object;
    if (!object && QCoreApplication::instance())
        object = new Object(QCoreApplication::instance());
    return object;
}
