// A pool of web views. While the program is idle, it creates a view in advance, and it reuses views that are
// released.

#include "web/containers/KCefCacheWebviewParams.h"
#include "web/engine/KCefView.h"
#include "web/engine/SignalConnections.h"

#include <QApplication>
#include <QTimer>
#include <QVariantMap>

#include <utility>

#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

constexpr int MostIdle = 3; // each has a process with an empty page
constexpr int IdleDelay = 2000;
constexpr char EmptyPage[] = "about:blank";

class Pool
{
public:
    static Pool& instance()
    {
        static Pool pool;
        return pool;
    }

    KCefView* take(const KCefCacheWebviewParams& parameters)
    {
        KCefView* view = m_idle.isEmpty() ? nullptr : m_idle.takeLast();
        if (view) {
            view->setParent(parameters.parent);
            if (parameters.parent)
                view->resize(parameters.parent->size());
            // The view becomes visible together with its window, as new views do.
            if (parameters.parent && !parameters.parent->isVisible())
                view->show();
            // The browser can have ended while the view was unused, or can be missing.
            view->createBrowser(parameters.url);
            view->loadUrlWithoutHistory(parameters.url);
        } else {
            view = new KCefView(parameters.parent);
            view->createBrowser(parameters.url);
        }
        m_timer.start();
        return view;
    }

    void keep(KCefView* view)
    {
        if (m_idle.contains(view))
            return;
        if (m_idle.size() >= MostIdle || !view->isBrowserCreated())
            return view->deleteLater();
        view->hide();
        view->setParent(nullptr);
        // The last user mustn't hear of the next one's pages, nor the next one find the last pages.
        corvane::disconnectSignals(view);
        auto* const emptying = new QObject(view);
        QObject::connect(view, &KCefView::loadFinished, emptying, [=, last = view->getMainUrl()] {
            // The engine keeps the current page.
            if (view->getMainUrl() == last)
                return;
            view->clearHistory();
            emptying->deleteLater();
        });
        // Resets the permissions and settings of the last page. enableAllMediaPermissions() comes first,
        // because it also enables the requests.
        view->enableAllMediaPermissions(false);
        view->enableMediaPermissions(false);
        view->setEnableDrag(false);
        view->setFocusPolicy(false);
        view->interceptLinkClickedOnMainFrame(false);
        view->disableScrollBar(false);
        view->clearDragArea();
        view->clearBlackDragArea();
        view->loadUrlWithoutHistory(EmptyPage);
        m_idle << view;
    }

    void drop(KCefView* view)
    {
        m_idle.removeAll(view);
        view->deleteLater();
    }

private:
    Pool()
    {
        m_timer.setSingleShot(true);
        m_timer.setInterval(IdleDelay);
        QObject::connect(&m_timer, &QTimer::timeout, [this] {
            if (!m_idle.isEmpty())
                return;
            m_idle << new KCefView(nullptr);
            m_idle.last()->createBrowser(EmptyPage);
        });
        // Views must be deleted before the engine ends.
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, &m_timer, [this] {
            m_timer.stop();
            qDeleteAll(std::exchange(m_idle, {}));
        });
    }

    QTimer m_timer;
    QList<KCefView*> m_idle;
};

KCefView* viewIn(const QVariantMap& widget)
{
    return qobject_cast<KCefView*>(widget["widget"].value<QWidget*>());
}

} // namespace

ENTRY void GainWidget(const KCefCacheWebviewParams& parameters, const QVariantMap&, QVariantMap* widget)
{
    (*widget)["widget"] = QVariant::fromValue<QWidget*>(Pool::instance().take(parameters));
}

ENTRY void GiveBackWidget(const QVariantMap& widget)
{
    if (KCefView* const view = viewIn(widget))
        Pool::instance().keep(view);
}

ENTRY void GiveUpWidget(const QVariantMap& widget)
{
    if (KCefView* const view = viewIn(widget))
        Pool::instance().drop(view);
}
