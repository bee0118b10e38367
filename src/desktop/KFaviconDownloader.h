#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

#include <functional>

// Fetches the icons of web sites, anew each time. GUI thread.
class CORVANE_EXPORT KFaviconDownloader : public QObject
{
    Q_OBJECT

public:
    using Callback = std::function<void(QList<QIcon>)>;

    // Null without an application object.
    static KFaviconDownloader* instance();

    explicit KFaviconDownloader(QObject* parent = nullptr);

    // The first address counts. The callback comes on the receiver's thread, and only with an icon.
    void download(const QStringList& addresses, QObject* receiver, Callback callback);
};
