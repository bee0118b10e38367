// The functions of KAppProxyFrameWidget for its look, position and size, and for the user's input.

#include "apps/centre/KAppProxyFrameWidgetPrivate.h"
#include "apps/centre/KAppProxyWidgetSizePosition.h"
#include "apps/centre/WindowPlace.h"
#include "plugins/apps/KAppMgr.h"
#include "ui/composite/loading/NuvoPluginLoadCloseButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QKeyEvent>
#include <QMouseEvent>

namespace {

constexpr int ShadowThickness = 10;
constexpr int CornerRadius = 4;

// Names are compared without regard to case. Qt::Tool includes the bit of Qt::Window, so "Tool"
// alone is enough to make the frame a window.
constexpr struct
{
    const char* name;
    Qt::WindowFlags::Int flag;
} WindowFlagNames[] = {{"Window", Qt::Window},
                       {"Tool", Qt::Tool},
                       {"FramelessWindowHint", Qt::FramelessWindowHint},
                       {"MSWindowsFixedSizeDialogHint", Qt::MSWindowsFixedSizeDialogHint}};

} // namespace

QString KAppProxyFrameWidget::appId() const
{
    return d->appId;
}

void KAppProxyFrameWidget::setAppId(const QString& appId)
{
    // Compared before the old ID is overwritten. Setting the same ID again doesn't restart the
    // load, and an app's widget that already exists is kept even if the ID changes.
    const bool isAnother = appId != d->appId;
    d->appId = appId;
    if (d->loadingPage)
        d->loadingPage->setProperty("appId", appId);
    if (d->appLoader)
        d->appLoader->setAppId(appId);
    // Changing the app has cancelled the previous load.
    if (isAnother && isVisible() && !d->target)
        load(true);
}

void KAppProxyFrameWidget::setTargetContext(const KAppContext& context)
{
    // Kept for a widget that is created later, which gets it through createTargetWidget(). An
    // existing widget is told through its property.
    d->context = context;
    if (d->target)
        d->target->setProperty("appContext", QVariant::fromValue(context));
}

KAppContext KAppProxyFrameWidget::targetAppContext() const
{
    return d->context;
}

QWidget* KAppProxyFrameWidget::targetWidget() const
{
    return d->target;
}

void KAppProxyFrameWidget::setModal(bool isModal)
{
    setWindowModality(isModal ? Qt::WindowModal : Qt::NonModal);
}

void KAppProxyFrameWidget::setTitle(const QString& title)
{
    setWindowTitle(title);
}

QString KAppProxyFrameWidget::iconName() const
{
    return d->iconName;
}

void KAppProxyFrameWidget::setIcon(const QString& name)
{
    // Stored even if there is no app manager, so iconName() returns it although no icon was set.
    d->iconName = name;
    if (const KAppMgr* const apps = KAppMgr::getInstance())
        setWindowIcon(apps->getIcon(name, true));
}

QStringList KAppProxyFrameWidget::windowAttrs() const
{
    return d->windowAttrs;
}

void KAppProxyFrameWidget::setWindowAttrs(const QStringList& names)
{
    d->windowAttrs = names;
    // Starts empty, so flags that aren't named are lost: {"window", "FramelessWindowHint"} gives
    // exactly these two. Unknown names have no effect, but windowAttrs() still returns them.
    Qt::WindowFlags flags;
    for (const auto& known : WindowFlagNames) {
        if (names.contains(known.name, Qt::CaseInsensitive))
            flags |= Qt::WindowFlags(known.flag);
    }
    // Qt hides a visible widget when its flags change, so the caller must set them before showing
    // the frame, or show it again.
    setWindowFlags(flags);
}

QVariantMap KAppProxyFrameWidget::widgetAttrs() const
{
    return d->widgetAttrs;
}

void KAppProxyFrameWidget::setWidgetAttrs(const QVariantMap& attributes)
{
    d->widgetAttrs = attributes;
    // An attribute that is missing from the map keeps its present state. To switch one off, the
    // map must contain it with the value false.
    for (auto attribute = attributes.begin(); attribute != attributes.end(); ++attribute) {
        if (attribute.key().compare(QLatin1String("WA_DeleteOnClose"), Qt::CaseInsensitive) == 0)
            setAttribute(Qt::WA_DeleteOnClose, attribute->toBool());
    }
}

bool KAppProxyFrameWidget::hasShadowBorder() const
{
    return d->shadow;
}

void KAppProxyFrameWidget::setHasShadowBorder(bool hasBorder)
{
    if (!hasBorder || d->shadow)
        return;
    // The border receives isResizable once, at this point, so a later setEnableDrag() doesn't
    // reach it.
    d->shadow = new NuvoShadowBorder(this, this, d->isResizable, ShadowThickness);
    d->shadow->setRadius(scaled(CornerRadius));
}

bool KAppProxyFrameWidget::enableDrag() const
{
    return d->isResizable;
}

void KAppProxyFrameWidget::setEnableDrag(bool isEnabled)
{
    // Also decides whether the loading page and the frame get a fixed size or one that can change,
    // so it must be set before they are sized.
    d->isResizable = isEnabled;
}

bool KAppProxyFrameWidget::hasCloseButton() const
{
    return d->hasCloseButton;
}

void KAppProxyFrameWidget::setCloseButtonVisible(bool isVisible)
{
    // The button is created when it is first wanted. Hiding keeps it for the next time.
    d->hasCloseButton = isVisible;
    if (isVisible)
        closeButton()->show();
    else if (d->closeButton)
        d->closeButton->hide();
}

NuvoPluginLoadCloseButton* KAppProxyFrameWidget::closeButton()
{
    if (!d->closeButton) {
        d->closeButton = new NuvoPluginLoadCloseButton(this);
        d->closeButton->resize(d->closeButton->sizeHint());
        // Goes through close() and therefore closeEvent(), so the app's widget can refuse here
        // too.
        connect(d->closeButton, &QAbstractButton::clicked, this, &QWidget::close);
        updateCloseButtonPos();
    }
    return d->closeButton;
}

void KAppProxyFrameWidget::updateCloseButtonPos()
{
    if (!d->closeButton)
        return;
    // Keeps the button inside the shadow. With a frame 800 wide, a button 30 wide and a border of
    // 10, it is placed at x = 800 - 30 - 10 = 760 and y = 10.
    const int distance = d->shadow ? d->shadow->borderThickness() : 0;
    d->closeButton->move(width() - d->closeButton->width() - distance, distance);
    d->closeButton->raise();
}

int KAppProxyFrameWidget::leftWidth() const
{
    return d->leftWidth;
}

void KAppProxyFrameWidget::setLeftWidth(int width)
{
    // Stored in screen pixels, so the getter doesn't return the number that was set. Writing its
    // result back would scale it twice. Until a width is set, the getter returns -1.
    d->leftWidth = scaled(width);
}

int KAppProxyFrameWidget::topHeight() const
{
    return d->topHeight;
}

void KAppProxyFrameWidget::setTopHeight(int height)
{
    d->topHeight = scaled(height);
}

QString KAppProxyFrameWidget::uiStyle() const
{
    return d->uiStyle;
}

void KAppProxyFrameWidget::setUiStyle(const QString& style)
{
    d->uiStyle = style;
}

QSize KAppProxyFrameWidget::sizeHint() const
{
    // Reads the dynamic property at each call, so a changed "widgetSize" counts from the next call
    // on.
    const QSize wanted = KAppProxyWidgetSizePosition(this).widgetSize();
    return wanted.isValid() ? wanted : QWidget::sizeHint();
}

void KAppProxyFrameWidget::onUpdateWidgetSize()
{
    if (d->isResizable)
        resize(sizeHint());
    else
        setFixedSize(sizeHint());
}

void KAppProxyFrameWidget::calcPos()
{
    // An embedded frame is positioned by its host. Only a window is placed over its parent.
    if (isWindow())
        placeOver(this, parentWidget());
    updateCloseButtonPos();
}

void KAppProxyFrameWidget::showEvent(QShowEvent* event)
{
    // If a minimised window is restored, it still has its app, with everything that the user did in it.
    if (!event->spontaneous()) {
        load(true);
        calcPos();
        // load() may just have switched to the loading page. If the app's widget survived an
        // earlier hide, it is shown again at once, except in merged mode while its content isn't
        // ready.
        const bool isTargetReady = !d->isMerged || d->isPageReady;
        if (d->target)
            showPage(isTargetReady ? d->target : d->loadingPage);
    }
    QWidget::showEvent(event);
}

void KAppProxyFrameWidget::hideEvent(QHideEvent* event)
{
    // Minimising sends a spontaneous event and doesn't end the first show.
    if (!event->spontaneous())
        d->isFirstShow = false;
    QWidget::hideEvent(event);
}

void KAppProxyFrameWidget::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    updateCloseButtonPos();
}

// Lets the app's widget refuse, for example because its user wants to save first.
void KAppProxyFrameWidget::closeEvent(QCloseEvent* event)
{
    // Both widgets share one event, so if the app's widget ignores it, the frame stays open as
    // well. A hidden widget isn't asked, which also ends the chain when that widget has closed
    // itself and eventFilter() closes the frame after it.
    if (d->target && !d->target->isHidden())
        QCoreApplication::sendEvent(d->target, event);
}

// Closes the frame with the app's widget. Waits for the widget's own handler, which can refuse to close.
bool KAppProxyFrameWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Close && watched == d->target) {
        // The filter runs before the widget's own handler, so the outcome isn't known yet. By the
        // time the queued call runs, a widget that agreed is hidden or deleted, and one that
        // refused is still there, so the frame stays.
        const auto closeWithTarget = [this] {
            if (!d->target || d->target->isHidden())
                close();
        };
        QMetaObject::invokeMethod(this, closeWithTarget, Qt::QueuedConnection);
    }
    return QWidget::eventFilter(watched, event);
}

void KAppProxyFrameWidget::mousePressEvent(QMouseEvent* event)
{
    // Press, move and release all go to dragWindow() with the same d->moving, which carries the
    // state of the drag from one event to the next.
    dragWindow(this, d->moving, *event);
    QWidget::mousePressEvent(event);
}

void KAppProxyFrameWidget::mouseMoveEvent(QMouseEvent* event)
{
    dragWindow(this, d->moving, *event);
    QWidget::mouseMoveEvent(event);
}

void KAppProxyFrameWidget::mouseReleaseEvent(QMouseEvent* event)
{
    dragWindow(this, d->moving, *event);
    QWidget::mouseReleaseEvent(event);
}

void KAppProxyFrameWidget::keyPressEvent(QKeyEvent* event)
{
    // Three cases: Escape in a window closes it and is accepted, Escape in an embedded frame is
    // ignored and passes to the parent, and any other key is accepted and stops here.
    const bool isEscape = event->key() == Qt::Key_Escape;
    if (isEscape && isWindow())
        close();
    // In a dialog, Escape closes the dialog.
    event->setAccepted(!isEscape || isWindow());
}
