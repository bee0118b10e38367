#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPointer>
#include <QVariantMap>
#include <QWidget>

class KCefViewWidget;

// Stores a program's web views by ID, so that no page is shown twice. Also stores, by name, the widgets that
// can contain views. When the program quits, closes the pages of all views and deletes the views that have
// Qt::WA_DeleteOnClose. GUI thread only.
class CORVANE_EXPORT KCefViewManager : public QObject
{
    Q_OBJECT

public:
    // Whether the AI assistant has a view for a document, or why not.
    enum WebViewInitState { IsInited = 0, HasNoViews = 1, ServesAnother = 2, HasNoAssistant = 3 };

    explicit KCefViewManager(QObject* parent);

    // Stores the view under this ID. Does nothing if another view with this ID still exists.
    void cacheWebviewWidget(const QString& viewId, KCefViewWidget* widget);
    KCefViewWidget* getWebviewWidget(const QString& viewId) const;
    // Removes the view from this manager. It isn't closed.
    void remoteCachedWebViewWidget(const QString& viewId);

    // Stores the widget under this name. Returns false if the name is already used.
    bool setParentWidget(const QString& name, QWidget* widget);
    QPointer<QWidget> getParentWidget(const QString& name) const;

    // Returns whether the AI assistant has a view for the document. If it has, sets copilotId to the
    // assistant's ID. Sets `state` if the reason is known. The views' documents are in their properties
    // "doc_id" and "doc_view_id".
    bool isCopilotWebviewInited(const QString& docId, const QString& docViewId, const QVariantMap& parameters,
                                QString* copilotId, WebViewInitState* state) const;

private:
    void onDestroyCefView();

    QMap<QString, QPointer<KCefViewWidget>> m_views;
    QMap<QString, QPointer<QWidget>> m_parents;
};
