#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>

#include <functional>

// Downloads the icons of websites. Doesn't cache them. GUI thread only.
class CORVANE_EXPORT KFaviconDownloader : public QObject
{
    Q_OBJECT

public:
    using Callback = std::function<void(QList<QIcon>)>;

    // Returns the process's global object, or null if there is no application object.
    static KFaviconDownloader* instance();

    explicit KFaviconDownloader(QObject* parent = nullptr);

    // Downloads the icon at the first address, which can be a "data:" address. `callback` is called on the
    // receiver's thread, and only if the download succeeds.
    void download(const QStringList& addresses, QObject* receiver, Callback callback);
};
