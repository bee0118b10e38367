// The functions of WebPageStack that only forward to the container.

#include "web/containers/KxWebViewContainer.h"
#include "web/containers/WebPageStack.h"

// Without a container the script is dropped, not kept for later, so call this after
// createContainer().
void WebPageStack::executeJavaScript(const QString& script)
{
    if (container())
        container()->executeJavaScript(script);
}

// Moves the focus regardless of `parameters().hasFocus`, which showFace() checks before it makes
// the same call.
void WebPageStack::takeFocus()
{
    if (container())
        container()->focusInWebView(true);
}

void WebPageStack::enablePaint(bool on)
{
    if (container())
        container()->enablePaint(on);
}

void WebPageStack::setDisableScrollBar(bool disable)
{
    if (container())
        container()->disableScrollBar(disable);
}

void WebPageStack::setDisableXScrollBar(bool disable)
{
    if (container())
        container()->disableXScrollBar(disable);
}

void WebPageStack::setDisableYScrollBar(bool disable)
{
    if (container())
        container()->disableYScrollBar(disable);
}

void WebPageStack::enableInterceptLinkClickedOnMainFrame(bool intercept)
{
    if (container())
        container()->interceptLinkClickedOnMainFrame(intercept);
}

// setUpContainer() passes `parameters().enableDrag` to the same function of the container, so a
// call before it is overridden.
void WebPageStack::enableDragEnter(bool on)
{
    if (container())
        container()->setEnableDrag(on);
}

// Areas given before the container exists are lost and must be added again.
void WebPageStack::addDragArea(const QRect& area)
{
    if (container())
        container()->addDragArea(area);
}

void WebPageStack::clearDragArea()
{
    if (container())
        container()->clearDragArea();
}

void WebPageStack::addBlackDragArea(const QRect& area)
{
    if (container())
        container()->addBlackDragArea(area);
}

void WebPageStack::clearBlackDragArea()
{
    if (container())
        container()->clearBlackDragArea();
}

// Also returns false if there is no container, so the caller can't tell this from a request that
// is no longer pending.
bool WebPageStack::setMediaPermissions(int id, bool allow, uint permissions)
{
    return container() && container()->setMediaPermissions(id, allow, permissions);
}

// Without a container `finished` is never called, so a caller must not depend on it to continue or
// to free something.
void WebPageStack::setCookie(const QString& url, const QNetworkCookie& cookie,
                             std::function<void(bool)> finished)
{
    if (container())
        container()->setCookie(url, cookie, std::move(finished));
}
