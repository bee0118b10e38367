#pragma once

#include <QCoreApplication>
#include <QPointer>

// The one object of its class that lives as long as the application object, made on first use. Null without
// an application object.
template<typename Object>
Object* perApplication()
{
    static QPointer<Object> object;
    if (!object && QCoreApplication::instance())
        object = new Object(QCoreApplication::instance());
    return object;
}
