#pragma once

#include <QCoreApplication>
#include <QPointer>

// Returns the only object of this class, which is created by the first call and deleted with the application
// object. Returns null if there is no application object. GUI thread only. Only for classes of this library:
// in other libraries, the template would create a second object.
template<typename Object>
Object* perApplication()
{
    static QPointer<Object> object;
    if (!object && QCoreApplication::instance())
        object = new Object(QCoreApplication::instance());
    return object;
}
