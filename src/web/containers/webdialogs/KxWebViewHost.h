#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QPointer>

class KxWebViewContainer;
class QUrl;

// Stores the program's web views that have a running browser, in groups. The next page of a group can be a
// copy of one, which is faster than a new browser. The settings define which pages can be copied. Doesn't own
// the web views. GUI thread only.
class CORVANE_EXPORT KxWebViewHost : public QObject
{
    Q_OBJECT

public:
    static KxWebViewHost* instance();

    // Adds a web view to the group. `from` is the caller's name for the log.
    void addInstance(const QString& group, KxWebViewContainer* container, const QString& from);
    // Returns a web view of the group that url can be copied from, or null if there is none.
    KxWebViewContainer* peekInstance(const QString& group, const QUrl& url, const QString& appId) const;
    void removeInstance(KxWebViewContainer* container, const QString& from);

private:
    KxWebViewHost() = default;

    void onCefRenderProcAbnormalTerminate(KxWebViewContainer* container, int status);

    QMap<QString, QList<QPointer<KxWebViewContainer>>> m_groups;
};
