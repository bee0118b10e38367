/*
 * Maps IDs to web views and names to parent widgets through weak pointers, so a lookup gives null
 * once a widget has been deleted. Views enter with cacheWebviewWidget() and leave one at a time,
 * or all together when the application is about to quit. The assistant's view for a document is
 * found by comparing properties of the stored views.
 */
#include "web/containers/KCefViewManager.h"

#include "web/containers/KCefViewWidget.h"

#include <QCoreApplication>

KCefViewManager::KCefViewManager(QObject* parent)
    : QObject(parent)
{
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KCefViewManager::onDestroyCefView);
}

void KCefViewManager::cacheWebviewWidget(const QString& viewId, KCefViewWidget* widget)
{
    // The index operator inserts a null entry for an unknown ID, so a new ID and one whose view
    // was deleted both take the new widget.
    QPointer<KCefViewWidget>& view = m_views[viewId];
    if (!view)
        view = widget;
}

KCefViewWidget* KCefViewManager::getWebviewWidget(const QString& viewId) const
{
    return m_views.value(viewId);
}

void KCefViewManager::remoteCachedWebViewWidget(const QString& viewId)
{
    m_views.remove(viewId);
}

bool KCefViewManager::setParentWidget(const QString& name, QWidget* widget)
{
    if (m_parents.contains(name))
        return false;
    m_parents[name] = widget;
    return true;
}

QPointer<QWidget> KCefViewManager::getParentWidget(const QString& name) const
{
    return m_parents.value(name);
}

bool KCefViewManager::isCopilotWebviewInited(const QString& docId, const QString& docViewId,
                                             const QVariantMap& parameters, QString* copilotId,
                                             WebViewInitState* state) const
{
    if (docId.isEmpty() && docViewId.isEmpty())
        return false;
    const auto tell = [state](WebViewInitState value) {
        if (state)
            *state = value;
    };
    if (m_views.isEmpty())
        tell(HasNoViews);
    QString plugin = parameters["plugin_name"].toString();
    if (plugin.isEmpty())
        plugin = "kwebvekcopilot";
    for (const QPointer<KCefViewWidget>& view : m_views) {
        if (!view)
            continue;
        const auto text = [&view](const char* name) { return view->property(name).toString(); };
        // The document view's ID decides if both sides have one; otherwise both need a document
        // ID, or the view is passed over without a state. If the caller gives both IDs and a view
        // has only "doc_id", the document IDs are compared.
        const bool isByView = !text("doc_view_id").isEmpty() && !docViewId.isEmpty();
        if (!isByView && (text("doc_id").isEmpty() || docId.isEmpty()))
            continue;
        const bool isSame = isByView ? text("doc_view_id") == docViewId : text("doc_id") == docId;
        if (!isSame || plugin.compare(text("plugin_name"), Qt::CaseInsensitive) != 0) {
            // Provisional: a match later in the loop overwrites this state.
            tell(ServesAnother);
            continue;
        }
        const QString assistant = text("copilot_id");
        tell(assistant.isEmpty() ? HasNoAssistant : IsInited);
        if (copilotId && !assistant.isEmpty())
            *copilotId = assistant;
        return !assistant.isEmpty();
    }
    return false;
}

void KCefViewManager::onDestroyCefView()
{
    // Deleting a view may delete others.
    const auto views = std::exchange(m_views, {});
    // The loop runs over a separate map, so calls that change m_views meanwhile can't disturb it.
    for (const QPointer<KCefViewWidget>& view : views) {
        if (view)
            view->endWithProgram();
    }
}

#include "moc_KCefViewManager.cpp"
