#pragma once

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QString>
#include <QUrl>

namespace webengine {

// A resource that this program provides to a page in place of a server.
struct Resource
{
    // Whether there is no such resource. The server isn't asked either.
    bool isMissing = false;
    // The web address to load instead.
    QUrl remote;
    QString file; // if it is empty, `data` is used
    QByteArray data;
    QByteArray mimeType; // if it is empty, it is found by the file name
    QList<QPair<QByteArray, QByteArray>> headers;
};

} // namespace webengine
