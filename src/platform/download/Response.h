#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QList>
#include <QMetaType>
#include <QPair>

namespace http {

// What a server said before the body of its answer.
struct CORVANE_EXPORT Response
{
    int statusCode = 0; // 0: no answer yet
    QList<QPair<QByteArray, QByteArray>> headers = {};

    // Names of headers ignore case. Empty when there is none.
    QByteArray header(const QByteArray& name) const;
};

} // namespace http

Q_DECLARE_METATYPE(http::Response)
