#pragma once

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QString>
#include <QUrl>

namespace webengine {

// What this program answers a page itself, in place of a server.
struct Resource
{
    QString file; // empty: the data
    QByteArray data;
    QByteArray mimeType; // empty: known by the name
    QList<QPair<QByteArray, QByteArray>> headers;
};

} // namespace webengine
