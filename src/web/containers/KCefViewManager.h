#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPointer>
#include <QVariantMap>
#include <QWidget>

class KCefViewWidget;

// The web views of a program by the names of their pages, so that nobody shows a page twice, and widgets that
// views can be put into. When the program quits, the views lose their pages; those that delete themselves when
// they are closed go then, all others with whoever owns them. GUI thread.
class CORVANE_EXPORT KCefViewManager : public QObject
{
    Q_OBJECT

public:
    // Whether the AI assistant already has a view for a document.
    enum WebViewInitState { IsInited = 0, HasNoViews = 1, ServesAnother = 2, HasNoAssistant = 3 };

    explicit KCefViewManager(QObject* parent);

    // The first one of a name counts as long as it lives.
    void cacheWebviewWidget(const QString& viewId, KCefViewWidget* widget);
    KCefViewWidget* getWebviewWidget(const QString& viewId) const;
    void remoteCachedWebViewWidget(const QString& viewId);

    // False when the name has been given before.
    bool setParentWidget(const QString& name, QWidget* widget);
    QPointer<QWidget> getParentWidget(const QString& name) const;

    // Views say by their properties whom they serve. The state is written as far as it is known.
    bool isCopilotWebviewInited(const QString& docId, const QString& docViewId, const QVariantMap& parameters,
                                QString* copilotId, WebViewInitState* state) const;

private:
    void onDestroyCefView();

    QMap<QString, QPointer<KCefViewWidget>> m_views;
    QMap<QString, QPointer<QWidget>> m_parents;
};
