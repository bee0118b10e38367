#include "web/engine/KCefViewPrivate.h"

#include <QResizeEvent>

#include <utility>

KCefViewPrivate::KCefViewPrivate(KCefView* view)
    : QObject(view)
    , q(view)
    , m_signInCookies("szl_xej", SignInCookies::AlsoACompanysOwn,
                      {[this](const QString& url, const QNetworkCookie& cookie) {
                           if (m_client)
                               m_client->setCookie(url, cookie, {});
                       },
                       [this](const QString& url, const QString& name) {
                           if (m_client)
                               m_client->deleteCookie(url, name, {});
                       },
                       [this](const QString& script) {
                           if (m_client)
                               m_client->executeJavaScript(script);
                       }})
    , m_dragging(view)
{
    qRegisterMetaType<CefViewFileDialogCallBackRefPtr>("CefViewFileDialogCallBackRefPtr");
    makeClient();
    view->installEventFilter(this);
}

KCefViewPrivate::~KCefViewPrivate()
{
    dropClient();
}

void KCefViewPrivate::makeClient()
{
    m_client = kbase::create<KCefViewBrowserClient>();
    m_client->settings() = m_settings;
    m_client->attachView(this);
}

void KCefViewPrivate::dropClient()
{
    const auto client = std::exchange(m_client, nullptr);
    if (!client)
        return;
    m_settings = client->settings();
    client->attachView(nullptr);
    client->closeBrowser();
}

void KCefViewPrivate::applyScrollBars()
{
    // Else pages have the scroll bars that they want.
    if (m_client && m_isXScrollBarDisabled)
        m_client->disableXScrollBar(true);
    if (m_client && m_isYScrollBarDisabled)
        m_client->disableYScrollBar(true);
}

void KCefViewPrivate::onBrowserCreated(int browserId)
{
    if (m_client) {
        m_client->attachBrowserWindow();
        m_client->resizeBrowser();
    }
    applyScrollBars();
    m_signInCookies.attach();
    Q_EMIT q->browserCreated(browserId);
}

void KCefViewPrivate::onLoadFinished(bool isMainFrame, qint64, const QString&, int)
{
    if (!isMainFrame)
        return;
    applyScrollBars();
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

void KCefViewPrivate::onRenderProcessTerminated()
{
    Q_EMIT q->renderProcessTerminated();
}

void KCefViewPrivate::OnBrowserException(int code)
{
    dropClient();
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
    // The view may be gone when the user has chosen.
    const QStringList paths = askForFiles(PageFileDialogMode(kind), title, defaultPath, acceptFilters);
    if (paths.isEmpty())
        callback->Cancel();
    else
        callback->Continue(0, {paths.begin(), paths.end()});
}

bool KCefViewPrivate::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == q && event->type() == QEvent::Resize && m_client) {
        m_client->resizeBrowser();
        const auto* resize = static_cast<QResizeEvent*>(event);
        if (resize->size().isValid() && resize->oldSize().isValid())
            m_dragging.widen(resize->size().width() - resize->oldSize().width());
    }
    return QObject::eventFilter(watched, event);
}

#include "moc_KCefViewPrivate.cpp"
