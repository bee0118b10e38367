#include "web/containers/webdialogs/KxCommonWebDragableWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowMoving.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/PageOutline.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"
#include "web/containers/webdialogs/KWaitingWidget.h"
#include "web/containers/webdialogs/KxCommonWebDlgCloseButton.h"
#include "web/containers/webdialogs/KxCommonWebShadowBorder.h"
#include "web/engine/PageMouse.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>
#include <QScreen>
#include <QStackedLayout>
#include <QTimer>

namespace corvane {

namespace {

constexpr double TitleShare = 0.08; // part of the height
constexpr int LargestShadow = 64;

int cornerRadius()
{
    return scaledHint("NuvoDialog", "borderRadius");
}

} // namespace

struct KxCommonWebDragableWidget::Private
{
    QRect titleBar;
    bool isResizable = false;
    PageOutline* outline = nullptr;
    QPointer<KxCommonWebShadowBorder> border;
    // The page has asked to be dragged, so the next movement of the mouse moves the window.
    bool isDragWanted = false;
    QPoint pressPosition;
    WindowMoving moving;
};

KxCommonWebDragableWidget::KxCommonWebDragableWidget(QWidget* parent, bool resizable, bool closeButtonVisible,
                                                     int shadowWidth)
    : KxCommonWebWidget(parent)
    , d(std::make_unique<Private>())
{
    d->isResizable = resizable;
    d->outline = new PageOutline(this);
    if (resizable || closeButtonVisible || shadowWidth > 0)
        createBorder(closeButtonVisible, shadowWidth);
    connect(pages(), &QStackedLayout::currentChanged, d->outline, &QWidget::raise);
}

void KxCommonWebDragableWidget::createBorder(bool closeButtonVisible, int shadowWidth)
{
    const int shadow = scaled(qBound(d->isResizable ? 3 : 0, shadowWidth, LargestShadow));
    d->border = new KxCommonWebShadowBorder(this, d->isResizable, shadow);
    if (shadow > 0)
        d->border->setRadius(cornerRadius());
    if (d->isResizable) {
        // A drop shadow couldn't resize the window.
        d->border->setPaintingMethod(NuvoShadowBorder::RingShadow);
    } else if (shadow > 0) {
        d->border->setFundamentalStyle(NuvoShadowBorder::PanelShadow);
        d->border->setFundamentalShadowWidth(shadow);
    }
    connect(d->border, &KxCommonWebShadowBorder::closeClicked, this,
            &KxCommonWebDragableWidget::onCloseClicked);
    if (closeButtonVisible)
        d->border->ensureCloseButton();
    connect(pages(), &QStackedLayout::currentChanged, d->border, &KxCommonWebShadowBorder::raiseCloseButton);
}

KxCommonWebDragableWidget::~KxCommonWebDragableWidget() = default;

void KxCommonWebDragableWidget::init(const QString& url, const QString& appId)
{
    init(url, appId, true, KxWebViewJsApi_None);
}

QWidget* KxCommonWebDragableWidget::createWaitingWidget()
{
    return new KWaitingWidget(this);
}

void KxCommonWebDragableWidget::initWebView()
{
    KxCommonWebWidget::initWebView();
    setTitleBarRect(d->titleBar);
    const KxCommonJsApi* const page = jsObject();
    if (!page)
        return;
    connect(page, qOverload<>(&KxCommonJsApi::dragWidget), this, &KxCommonWebDragableWidget::onDragWidget);
    connect(page, qOverload<const QRect&>(&KxCommonJsApi::setDragArea), this,
            &KxCommonWebDragableWidget::onSetDragArea);
    connect(page, &KxCommonJsApi::windowSizeChange, this, &KxCommonWebDragableWidget::onWindowSizeChange);
    connect(page, qOverload<>(&KxCommonJsApi::showCloseBtn), this,
            &KxCommonWebDragableWidget::onShowCloseBtn);
    connect(page, qOverload<>(&KxCommonJsApi::hideCloseBtn), this,
            &KxCommonWebDragableWidget::onHideCloseBtn);
}

const QRect& KxCommonWebDragableWidget::getTitleBarRect() const
{
    return d->titleBar;
}

// Passes the area to the web view, which moves the window.
void KxCommonWebDragableWidget::setTitleBarRect(const QRect& rectangle)
{
    d->titleBar = rectangle;
    if (KxWebViewContainer* const view = getWebview()) {
        view->clearDragArea();
        view->addDragArea(rectangle);
    }
}

void KxCommonWebDragableWidget::onSetDragArea(const QRect& area)
{
    setTitleBarRect(Scaling::dpiScaledRect(area));
}

void KxCommonWebDragableWidget::setFramed(bool isFramed)
{
    const int width = isFramed ? scaled(1) : 0;
    setContentsMargins(width, width, width, width);
    update();
}

void KxCommonWebDragableWidget::paintEvent(QPaintEvent*)
{
    if (transparentBackground())
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const auto fill = [&](const QRect& area, int radius, const QColor& color) {
        painter.fillPath(KDrawHelper::getBoundPath(area, radius, KDrawHelper::AllCorners), color);
    };
    const int line = contentsRect().left();
    fill(rect(), cornerRadius(), KDrawHelper::getColorFromTheme("CommonThemePalette", "border", "#888888"));
    fill(contentsRect(), qMax(0, cornerRadius() - line),
         KDrawHelper::getColorFromTheme("CommonThemePalette", "surface", Qt::white));
}

void KxCommonWebDragableWidget::resizeEvent(QResizeEvent* event)
{
    setTitleBarRect({0, 0, width(), int(height() * TitleShare)});
    // Without a compositing manager, a resizable window has a plain frame.
    d->outline->fit(!transparentBackground() && !(d->isResizable && isPlainFrame()));
    if (d->border)
        d->border->moveCloseButton(contentsRect());
    KxCommonWebWidget::resizeEvent(event);
}

void KxCommonWebDragableWidget::onWindowSizeChange(const QSize& size)
{
    if (!size.isEmpty())
        setFixedSize(Scaling::dpiScaledSize(size).boundedTo(screen()->availableSize()));
}

void KxCommonWebDragableWidget::onDragWidget()
{
    d->pressPosition = QCursor::pos();
    d->isDragWanted = true;
}

void KxCommonWebDragableWidget::cefWinMessage(uint window, uint message, uint wParam, uint lParam)
{
    const bool isPressed = wParam != 0;
    const QPoint mouse = QCursor::pos();
    if (message != PageMouse::Move || !isPressed)
        d->isDragWanted = false;
    else if (d->isDragWanted &&
             (mouse - d->pressPosition).manhattanLength() > QApplication::startDragDistance())
        startDragWidget();
    const QMouseEvent event(message == PageMouse::Move ? QEvent::MouseMove : QEvent::MouseButtonRelease,
                            mapFromGlobal(mouse), mouse, Qt::LeftButton,
                            isPressed ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
    if (const auto position = d->moving.follow(event))
        this->window()->move(*position);
    KxCommonWebWidget::cefWinMessage(window, message, wParam, lParam);
}

void KxCommonWebDragableWidget::startDragWidget()
{
    d->isDragWanted = false;
    d->moving.start(window(), d->pressPosition);
}

QWidget* KxCommonWebDragableWidget::border() const
{
    return d->border;
}

QWidget* KxCommonWebDragableWidget::getCloseButton()
{
    return d->border ? d->border->ensureCloseButton() : nullptr;
}

void KxCommonWebDragableWidget::setCloseBtnVisable(bool visible)
{
    if (!d->border)
        return;
    if (visible)
        d->border->ensureCloseButton();
    d->outline->raise();
    if (QWidget* const button = d->border->closeButton())
        button->setVisible(visible);
}

void KxCommonWebDragableWidget::onShowCloseBtn()
{
    setCloseBtnVisable(true);
}

void KxCommonWebDragableWidget::onHideCloseBtn()
{
    setCloseBtnVisable(false);
}

void KxCommonWebDragableWidget::onCloseClicked()
{
    closeWindow(ButtonClose);
}

void KxCommonWebDragableWidget::closeWindow(CloseReason)
{
    closeAfter(jsObject() ? jsObject()->getDelayCloseTime() : -1);
}

void KxCommonWebDragableWidget::closeAfter(int delay)
{
    if (delay < 1) {
        close();
        return;
    }
    hide();
    QTimer::singleShot(delay, this, &KxCommonWebDragableWidget::doCloseWindow);
}

void KxCommonWebDragableWidget::doCloseWindow()
{
    close();
}

} // namespace corvane

#include "moc_KxCommonWebDragableWidget.cpp"
