#pragma once

#include <QMetaMethod>
#include <QObject>

namespace corvane {

// Disconnects the object's signals except those of QObject: Qt itself relies on destroyed().
inline void disconnectSignals(QObject* object)
{
    const QMetaObject* const type = object->metaObject();
    for (int index = QObject::staticMetaObject.methodCount(); index < type->methodCount(); ++index) {
        const QMetaMethod method = type->method(index);
        if (method.methodType() == QMetaMethod::Signal)
            QObject::disconnect(object, method, nullptr, QMetaMethod());
    }
}

} // namespace corvane
