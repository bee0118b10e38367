#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QPointer>

class KxWebViewContainer;
class QUrl;

// Knows which web views of this program have a running browser, in groups, so that the next page of a group
// can be a copy of one, which is faster than a new browser. They belong to their widgets. Settings say which
// pages may be copied. GUI thread.
class CORVANE_EXPORT KxWebViewHost : public QObject
{
    Q_OBJECT

public:
    static KxWebViewHost* instance();

    // What callers say of themselves is for the log.
    void addInstance(const QString& group, KxWebViewContainer* container, const QString& from);
    // A web view that the page can be copied from; it stays here. Null when there is none.
    KxWebViewContainer* peekInstance(const QString& group, const QUrl& url, const QString& appId) const;
    void removeInstance(KxWebViewContainer* container, const QString& from);

private:
    KxWebViewHost() = default;

    void onCefRenderProcAbnormalTerminate(KxWebViewContainer* container, int status);

    QMap<QString, QList<QPointer<KxWebViewContainer>>> m_groups;
};
