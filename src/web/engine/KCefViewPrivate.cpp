#include "web/engine/KCefViewPrivate.h"

#include <QResizeEvent>

KCefViewPrivate::KCefViewPrivate(KCefView* view)
    : QObject(view)
    , q(view)
    , m_client(kbase::create<KCefViewBrowserClient>())
    , m_signInCookies(
          "szl_xej", SignInCookies::AlsoACompanysOwn,
          {[this](const QString& url, const QNetworkCookie& cookie) { m_client->setCookie(url, cookie, {}); },
           [this](const QString& url, const QString& name) { m_client->deleteCookie(url, name, {}); },
           [this](const QString& script) { m_client->executeJavaScript(script); }})
    , m_dragging(view)
{
    qRegisterMetaType<CefViewFileDialogCallBackRefPtr>("CefViewFileDialogCallBackRefPtr");
    m_client->attachView(this);
    view->installEventFilter(this);
}

KCefViewPrivate::~KCefViewPrivate()
{
    m_client->attachView(nullptr);
    m_client->closeBrowser();
}

void KCefViewPrivate::onBrowserCreated(int browserId)
{
    m_signInCookies.attach();
    Q_EMIT q->browserCreated(browserId);
}

void KCefViewPrivate::onBrowserClosed()
{
    Q_EMIT q->windowDestroying();
}

void KCefViewPrivate::onLoadFinished(bool isMainFrame, qint64, const QString&, int)
{
    if (isMainFrame)
        Q_EMIT q->loadFinished(true);
}

void KCefViewPrivate::onLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text,
                                  int code)
{
    const QPointer<KCefViewPrivate> self(this);
    Q_EMIT q->loadError(isMainFrame, frameId, url, text, code);
    if (self && isMainFrame)
        Q_EMIT q->loadFinished(false);
}

void KCefViewPrivate::onPageStays()
{
    // The host can have requested another page meanwhile.
    if (!m_client->isLoadPending())
        Q_EMIT q->pageStayed();
}

void KCefViewPrivate::onRenderProcessTerminated()
{
    Q_EMIT q->renderProcessTerminated();
}

void KCefViewPrivate::OnBrowserException(int code)
{
    m_hasNoBrowser = true;
    Q_EMIT q->browserException(code);
}

void KCefViewPrivate::onTitleChange(const QString& title)
{
    m_title = title;
    Q_EMIT q->titleChanged(title);
}

void KCefViewPrivate::onFaviconChange(const QIcon& icon)
{
    m_favicons = {icon};
    Q_EMIT q->faviconChanged(m_favicons);
}

void KCefViewPrivate::OnPreKeyBoardEvent(int modifiers, int keyCode, int type)
{
    Q_EMIT q->preKeyBoardEvent(modifiers, keyCode, type);
}

void KCefViewPrivate::OnKeyBoardEvent(int modifiers, int keyCode, int type)
{
    Q_EMIT q->keyBoardEvent(modifiers, keyCode, type);
}

void KCefViewPrivate::onDragEnter(const QStringList& files)
{
    Q_EMIT q->dragEnter(files);
}

void KCefViewPrivate::onRequestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                                     uint permissions, int requestId)
{
    Q_EMIT q->onRequestMediaAccessPermission(isMainFrame, frameId, origin, permissions, requestId);
}

void KCefViewPrivate::onBrowserMouseEvent(const PageMouse::Event& event)
{
    m_dragging.take(event);
    Q_EMIT q->chromeWidgetWinMessage(0, event.message, event.wParam(), event.lParam());
}

void KCefViewPrivate::OnFileDialog(int mode, const QString& title, const QString& defaultPath,
                                   const QStringList& acceptFilters, CefViewFileDialogCallBackRefPtr callback,
                                   bool)
{
    const int kind = mode & 0xFF;
    if (!callback || kind > int(PageFileDialogMode::SaveFile))
        return;
    // The view may be deleted while the dialog is open.
    const QStringList paths = askForFiles(PageFileDialogMode(kind), title, defaultPath, acceptFilters);
    if (paths.isEmpty())
        callback->Cancel();
    else
        callback->Continue(0, {paths.begin(), paths.end()});
}

bool KCefViewPrivate::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == q && event->type() == QEvent::Resize) {
        m_client->fitBrowser();
        const auto* resize = static_cast<QResizeEvent*>(event);
        if (resize->size().isValid() && resize->oldSize().isValid())
            m_dragging.widen(resize->size().width() - resize->oldSize().width());
    }
    return QObject::eventFilter(watched, event);
}

#include "moc_KCefViewPrivate.cpp"
