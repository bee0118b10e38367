#include "web/engine/KxAbstractWebViewContainer.h"

#include "runtime/KxLoggerLite.h"
#include "web/containers/KxWebViewContainer.h"

KxAbstractWebViewContainer::KxAbstractWebViewContainer(QWidget* parent)
    : QObject(parent)
{}

KxAbstractWebViewContainer::~KxAbstractWebViewContainer() = default;

IKxWebView& KxAbstractWebViewContainer::view() const
{
    class NoWebView final : public IKxWebView
    {};
    static NoWebView none;
    IKxWebView* const view = getWebInterface();
    return view ? *view : none;
}

void KxAbstractWebViewContainer::OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers)
{
    if (m_customHeaderHandler)
        m_customHeaderHandler(url, headers);
    else if (m_facade)
        m_facade->onCustomHeader(url, headers);
}

void KxAbstractWebViewContainer::setJavaScriptObject(const QString&, QObject*)
{
    KxLoggerLite::writeWarning("webview", "Pages of this web view can't call the program's objects");
}

void KxAbstractWebViewContainer::setWebViewParent(QWidget* parent)
{
    setParent(parent);
}

#include "moc_KxAbstractWebViewContainer.cpp"
