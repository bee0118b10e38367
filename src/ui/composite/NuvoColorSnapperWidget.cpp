/*
 * Lets the user pick a colour from the screen by covering the screens with screenshots and showing
 * a magnifier beside the mouse. Showing only starts a timer, after which open() either leaves the
 * choice to the desktop or takes the screenshots and really shows the widget. Mouse events update
 * the target and its colour through setTargetPos(), and releasing the left button reports that
 * colour with colorSnapped(). Closing emits aboutToClose(), which ends the loop in exec(). The
 * target is kept in global coordinates, and cornerOf() converts them for painting.
 */
#include "ui/composite/NuvoColorSnapperWidget.h"

#include "platform/desktop/ScreenCapture.h"
#include "platform/krt/product.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QEventLoop>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>
#include <QScreen>
#include <QTimer>
#include <QWindow>
#include <QtMath>

#include <qpa/qplatformwindow.h>

namespace {

// In milliseconds.
constexpr int OpeningDelay = 100;
constexpr int WeakestZoom = 1;
constexpr int StrongestZoom = 8;
// The magnifier's width in design pixels.
constexpr int ZoomWidth = 96;
constexpr int ZoomHeight = 72;
constexpr int InfoHeight = 30;
constexpr int SwatchSide = 24;

// Returns the pixel at a mouse position, which can have decimals if the display is scaled.
QPoint wholePixel(const QPointF& position)
{
    // Rounding down keeps 10.7 in pixel 10. On a screen left of the primary one, -0.5 belongs to
    // pixel -1, where a cast would give 0.
    return QPoint(qFloor(position.x()), qFloor(position.y()));
}

QRect screenAt(const QPoint& position)
{
    const QScreen* screen = QGuiApplication::screenAt(position);
    // A position in a gap between screens belongs to none, so the primary screen stands in.
    if (!screen)
        screen = QGuiApplication::primaryScreen();
    return screen->geometry();
}

} // namespace

class NuvoColorSnapperWidget::Private
{
public:
    // The pointer leads into the pictures vector and is valid only until that changes. It is null
    // if no screenshot contains the target.
    const platform::ScreenPicture* pictureOfTarget() const
    {
        const QPoint position = wholePixel(target);
        const auto picture =
            std::find_if(pictures.begin(), pictures.end(), [&](const platform::ScreenPicture& picture) {
                return picture.geometry.contains(position);
            });
        return picture == pictures.end() ? nullptr : &*picture;
    }
    // Returns the position in the screenshot's own pixels.
    QPoint targetIn(const platform::ScreenPicture& picture) const
    {
        // An image 3840 wide for a screen 1920 wide gives a ratio of 2. If that screen starts at
        // 1920, a target at 2020.5 becomes pixel 201.
        const double ratio = double(picture.image.width()) / picture.geometry.width();
        return wholePixel((target - picture.geometry.topLeft()) * ratio);
    }

    QVector<platform::ScreenPicture> pictures;
    QTimer opening;
    // The host can be deleted while the widget is open, and the pointer then becomes null.
    QPointer<QWidget> host;
    QPointer<QEventLoop> loop; // only while it runs
    QPointF target = KDrawHelper::getInvalidPoint();
    QColor current = Qt::white;
    QColor snapped;
    int zoom = 4;
    bool isZoomVisible = true;
    bool isReproducible = false;
    bool coversOneScreen = false;
    bool acceptsOnRelease = false;
    bool closesOnRelease = false;
    bool wasEscaped = false;
};

NuvoColorSnapperWidget::NuvoColorSnapperWidget(QWidget* host, const QRect& /*hostRect*/, QWidget* parent)
    : NuvoWidget(parent, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint |
                             Qt::NoDropShadowWindowHint | Qt::BypassWindowManagerHint)
    , d(std::make_unique<Private>())
{
    d->host = host;
    setProperty("qtspyName", "ColorSnapper");
    setAccessibleName(tr("Pick a color"));
    // Without tracking, move events would arrive only while a button is pressed.
    setMouseTracking(true);
    d->opening.setSingleShot(true);
    d->opening.setInterval(OpeningDelay);
    connect(&d->opening, &QTimer::timeout, this, &NuvoColorSnapperWidget::open);
    resetDropperCursor();
    resetGeometry();
    connect(qApp, &QGuiApplication::screenAdded, this, &NuvoColorSnapperWidget::onPrimaryScreenChanged);
    connect(qApp, &QGuiApplication::screenRemoved, this, &NuvoColorSnapperWidget::onPrimaryScreenChanged);
}

NuvoColorSnapperWidget::~NuvoColorSnapperWidget() = default;

void NuvoColorSnapperWidget::resetDropperCursor()
{
    const QPixmap dropper =
        iconPixels(KDrawHelper::loadIcon("cursor_color_dropper", this), Scaling::dpiScaledSize(32, 32));
    if (!dropper.isNull())
        setCursor(QCursor(dropper));
}

QRect NuvoColorSnapperWidget::getDefaultGeometry() const
{
    return QGuiApplication::primaryScreen()->virtualGeometry();
}

void NuvoColorSnapperWidget::resetGeometry()
{
    setGeometry(d->coversOneScreen ? screenAt(QCursor::pos()) : getDefaultGeometry());
}

// Settings.

QColor NuvoColorSnapperWidget::getSnappedColor() const
{
    return d->snapped;
}

QColor NuvoColorSnapperWidget::currentColor() const
{
    return d->current;
}

bool NuvoColorSnapperWidget::isZoomAreaVisible() const
{
    return d->isZoomVisible;
}

void NuvoColorSnapperWidget::setIsZoomAreaVisible(bool visible)
{
    d->isZoomVisible = visible;
    update();
}

int NuvoColorSnapperWidget::zoomingFactor() const
{
    return d->zoom;
}

void NuvoColorSnapperWidget::setZoomingFactor(int factor)
{
    // 0 becomes 1, and 20 becomes 8.
    d->zoom = qBound(WeakestZoom, factor, StrongestZoom);
    update();
}

bool NuvoColorSnapperWidget::isReproducible() const
{
    return d->isReproducible;
}

void NuvoColorSnapperWidget::setIsReproducible(bool reproducible)
{
    d->isReproducible = reproducible;
}

bool NuvoColorSnapperWidget::splitScreenMode() const
{
    return d->coversOneScreen;
}

void NuvoColorSnapperWidget::setSplitScreenMode(bool split)
{
    // The geometry isn't adapted here. open() does that before the widget appears.
    d->coversOneScreen = split;
}

// Showing and picking.

int NuvoColorSnapperWidget::exec()
{
    if (d->isReproducible)
        reset();
    const bool wasModal = testAttribute(Qt::WA_ShowModal);
    setAttribute(Qt::WA_ShowModal);
    QEventLoop loop;
    d->loop = &loop;
    connect(this, &NuvoColorSnapperWidget::aboutToClose, &loop, &QEventLoop::quit);
    // The connection outlives this call. Being unique, it doesn't pile up if exec() is called
    // again.
    connect(this, &NuvoColorSnapperWidget::aboutToClose, this, &NuvoColorSnapperWidget::onEnsureHostTopmost,
            Qt::UniqueConnection);
    connect(this, &QObject::destroyed, &loop, &QEventLoop::quit);
    const QPointer<NuvoColorSnapperWidget> alive(this);
    // This only starts the timer, so open() runs inside the loop below. If it ran here and gave
    // up, its quit() would come before the loop started and be lost.
    show();
    const int result = loop.exec();
    // The widget may have been deleted while the loop ran, and its members must not be touched
    // then.
    if (!alive)
        return result;
    setAttribute(Qt::WA_ShowModal, wasModal);
    // Escape gives 1 and quit() gives 0. A right click also ends with 0 although nothing was
    // picked, so callers have to check whether getSnappedColor() is valid.
    return d->wasEscaped ? 1 : result;
}

void NuvoColorSnapperWidget::reset()
{
    d->target = KDrawHelper::getInvalidPoint();
    d->current = Qt::white;
    d->snapped = QColor();
    d->acceptsOnRelease = d->closesOnRelease = d->wasEscaped = false;
    resetGeometry();
}

// Shows the widget with a delay: the menu or dialog that opened it must have disappeared from the screen
// before the screenshots are taken.
void NuvoColorSnapperWidget::setVisible(bool visible)
{
    if (visible && !isVisible()) {
        d->opening.start();
        return;
    }
    // Hiding the widget during the delay cancels the opening.
    d->opening.stop();
    NuvoWidget::setVisible(visible);
    if (visible)
        return;
    releaseKeyboard();
    // hide() sends no close event and so no aboutToClose(), yet exec() has to return then too.
    if (d->loop)
        d->loop->quit();
}

// Takes the screenshots before the widget covers the screens.
void NuvoColorSnapperWidget::open()
{
    if (platform::desktopPicksColors()) {
        pickOnDesktop();
        return;
    }
    d->pictures = platform::captureScreens();
    if (d->pictures.isEmpty()) {
        giveUp();
        return;
    }
    // The mouse may have reached another screen during the delay, which matters if only one screen
    // is covered.
    resetGeometry();
    // The base class's method is called directly, because the widget's own one would start the
    // timer again.
    NuvoWidget::setVisible(true);
}

void NuvoColorSnapperWidget::showEvent(QShowEvent* event)
{
    NuvoWidget::showEvent(event);
    d->acceptsOnRelease = d->closesOnRelease = d->wasEscaped = false;
    // Gives the magnifier a place and a colour before the mouse moves for the first time.
    setTargetPos(QCursor::pos());
    activateWindow();
    // The window manager ignores this window, so it doesn't get the keys otherwise.
    grabKeyboard();
}

void NuvoColorSnapperWidget::pickOnDesktop()
{
    // The widget can be deleted while the desktop is picking or by a receiver of colorSnapped(),
    // so the pointer is checked before each use.
    const QPointer<NuvoColorSnapperWidget> alive(this);
    const QColor color = platform::pickColorOnDesktop();
    if (alive && color.isValid())
        snap(color);
    // The widget wasn't shown in this case, but closing it still emits aboutToClose(), which lets
    // exec() return.
    if (alive)
        close();
}

void NuvoColorSnapperWidget::snap(const QColor& color)
{
    d->snapped = color;
    Q_EMIT colorSnapped(color);
}

void NuvoColorSnapperWidget::giveUp()
{
    d->snapped = QColor();
    close();
}

void NuvoColorSnapperWidget::closeEvent(QCloseEvent* event)
{
    releaseKeyboard();
    d->pictures.clear();
    NuvoWidget::closeEvent(event);
    // Emitted last, when the keyboard is released and the screenshots are freed, so that receivers
    // can activate other windows.
    Q_EMIT aboutToClose();
}

void NuvoColorSnapperWidget::onPrimaryScreenChanged()
{
    // After a screen is added or removed, the screenshots no longer match the desktop, so picking
    // ends without a colour.
    if (isVisible())
        giveUp();
}

void NuvoColorSnapperWidget::onEnsureHostTopmost()
{
    if (!d->host || krt::product::isQuillShelllessMode())
        return;
    d->host->window()->raise();
    d->host->window()->activateWindow();
}

// Mouse.

void NuvoColorSnapperWidget::setPictures(const QVector<platform::ScreenPicture>& pictures)
{
    d->pictures = pictures;
    update();
}

void NuvoColorSnapperWidget::setTargetPos(const QPointF& position)
{
    d->target = position;
    if (const platform::ScreenPicture* const picture = d->pictureOfTarget()) {
        const QPoint pixel = d->targetIn(*picture);
        // Outside all screenshots, the last colour stays.
        if (picture->image.rect().contains(pixel))
            d->current = QColor(picture->image.pixel(pixel));
    }
    update();
}

void NuvoColorSnapperWidget::followMouse(const QPointF& position)
{
    const QRect screen = screenAt(wholePixel(position));
    // In split mode the window covers one screen and moves after the mouse when that enters
    // another.
    if (d->coversOneScreen && screen != geometry()) {
        setGeometry(screen);
        Q_EMIT splitScreenChanged(screen);
    }
    setTargetPos(position);
}

void NuvoColorSnapperWidget::mouseMoveEvent(QMouseEvent* event)
{
    // screenPos() keeps the decimals of the global position, which targetIn() needs to hit the
    // exact pixel on a scaled display.
    followMouse(event->screenPos());
}

void NuvoColorSnapperWidget::mousePressEvent(QMouseEvent* event)
{
    setTargetPos(event->screenPos()); // a finger doesn't move here first
    // The left button picks and closes, the right one only closes, and the middle one does
    // neither.
    d->acceptsOnRelease = event->buttons() & Qt::LeftButton;
    d->closesOnRelease = event->buttons() & (Qt::LeftButton | Qt::RightButton);
}

void NuvoColorSnapperWidget::mouseReleaseEvent(QMouseEvent* /*event*/)
{
    const QPointer<NuvoColorSnapperWidget> alive(this);
    // Copied first, because a receiver of colorSnapped() may delete the widget and its data with
    // it. If the button was pressed before the widget appeared, both flags are false and its
    // release closes nothing.
    const bool closes = d->closesOnRelease;
    d->snapped = QColor();
    if (d->acceptsOnRelease)
        snap(d->current);
    if (alive && closes)
        close();
}

void NuvoColorSnapperWidget::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Escape) {
        NuvoWidget::keyPressEvent(event);
        return;
    }
    d->wasEscaped = true;
    giveUp();
}

// If all screens are covered, a mouse that leaves ends the picking. In split mode it may just be
// on its way to the next screen, where followMouse() moves the window.
void NuvoColorSnapperWidget::leaveEvent(QEvent* event)
{
    NuvoWidget::leaveEvent(event);
    // A leave event also arrives when the widget closes.
    if (isVisible() && !d->coversOneScreen)
        giveUp();
}

// Painting.

// Returns the corner of a screen in the widget's coordinates. If screens are scaled, Qt divides their sizes,
// but not their positions, and mapFromGlobal() is wrong in a window that covers several of them.
QPointF NuvoColorSnapperWidget::cornerOf(const QRect& screen) const
{
    const QPlatformWindow* const window = windowHandle() ? windowHandle()->handle() : nullptr;
    if (!window)
        return screen.topLeft() - pos();
    // The platform window's position is in physical pixels like the screen's. With the window at
    // 0, a screen at 3840 and a ratio of 2, the corner is at 1920.
    return QPointF(screen.topLeft() - window->geometry().topLeft()) / devicePixelRatioF();
}

// Returns the magnifier's rectangle in the widget's coordinates. It is beside the mouse, where the screen has
// space.
QRect NuvoColorSnapperWidget::panelRect() const
{
    const QPoint target = wholePixel(d->target);
    const QRect screen = screenAt(target);
    const QSize size(scaled(ZoomWidth), scaled(InfoHeight) + (d->isZoomVisible ? scaled(ZoomHeight) : 0));
    // Unscaled, the panel starts 18 to the right of the mouse. If it would cross the screen's
    // right edge, it moves left by 96 + 30 and ends 12 before the mouse.
    QPoint corner = target + Scaling::dpiScaledPoint(18, -120);
    if (corner.x() + size.width() > screen.right())
        corner.rx() -= size.width() + scaled(30);
    if (corner.y() - scaled(10) < screen.top())
        corner.ry() += scaled(d->isZoomVisible ? 115 : 60);
    // The corner was computed globally. Only its distance from the screen's corner is kept and
    // added to that corner's place in the widget.
    return QRect(cornerOf(screen).toPoint() + corner - screen.topLeft(), size);
}

void NuvoColorSnapperWidget::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    for (const platform::ScreenPicture& picture : qAsConst(d->pictures))
        painter.drawImage(
            QRectF(cornerOf(picture.geometry), QSizeF(picture.image.size()) / devicePixelRatioF()),
            picture.image);
    if (d->target == KDrawHelper::getInvalidPoint())
        return;
    QRect panel = panelRect();
    const int line = scaled(1);
    // A light frame around a dark one keeps the panel visible on any background.
    painter.fillRect(panel.adjusted(-2 * line, -2 * line, 2 * line, 2 * line), QColor(240, 240, 240, 200));
    painter.fillRect(panel.adjusted(-line, -line, line, line), QColor(32, 36, 40));
    if (d->isZoomVisible)
        drawZoomArea(painter, kuiopt::cutRectTop(panel, scaled(ZoomHeight)));
    drawInfoArea(painter, panel);
}

// Draws the enlarged pixels around the mouse, with the mouse's own one in the middle.
void NuvoColorSnapperWidget::drawZoomArea(QPainter& painter, const QRect& rect) const
{
    const platform::ScreenPicture* const picture = d->pictureOfTarget();
    if (!picture)
        return;
    const double side = scaled(d->zoom);
    const QPointF center = QRectF(rect).center();
    const QPoint pixel = d->targetIn(*picture);
    const QRectF middle(center - QPointF(side, side) / 2, QSizeF(side, side));
    // This is where the whole screenshot would lie if enlarged. With a side of 4 and the mouse on
    // pixel 100, it starts 400 left of the middle square.
    const QRectF whole(middle.topLeft() - QPointF(pixel) * side, QSizeF(picture->image.size()) * side);
    // Near a screen's edge, part of the magnifier lies outside the screenshot. Only the common
    // part is drawn, and the dark fill from paintEvent() remains elsewhere.
    const QRectF shown = whole & QRectF(rect);
    QImage image = picture->image;
    image.setDevicePixelRatio(1);
    painter.save();
    painter.setClipRect(rect);
    painter.drawImage(shown, image, QRectF((shown.topLeft() - whole.topLeft()) / side, shown.size() / side));
    const QColor cross(155, 190, 248, 160);
    // Four bars form the cross and spare the middle square, so the chosen pixel shows its true
    // colour.
    painter.fillRect(QRectF(rect.left(), middle.top(), middle.left() - rect.left(), side), cross);
    // QRect::right() is the last column inside, while QRectF::right() is the edge itself, hence
    // the + 1.
    painter.fillRect(QRectF(middle.right(), middle.top(), rect.right() + 1 - middle.right(), side), cross);
    painter.fillRect(QRectF(middle.left(), rect.top(), side, middle.top() - rect.top()), cross);
    painter.fillRect(QRectF(middle.left(), middle.bottom(), side, rect.bottom() + 1 - middle.bottom()),
                     cross);
    painter.restore();
}

QString NuvoColorSnapperWidget::getColorInfoText(const QColor& color) const
{
    return QStringLiteral("RGB\n%1,%2,%3").arg(color.red()).arg(color.green()).arg(color.blue());
}

void NuvoColorSnapperWidget::drawInfoArea(QPainter& painter, const QRect& rect) const
{
    painter.fillRect(rect, QColor(32, 36, 40));
    // (30 - 24) / 2 leaves an unscaled margin of 3 around the swatch.
    const int margin = (rect.height() - scaled(SwatchSide)) / 2;
    const QRect swatch(rect.left() + margin, rect.top() + margin, scaled(SwatchSide), scaled(SwatchSide));
    painter.fillRect(swatch, Qt::white);
    // One pixel of white remains as a border, so a dark colour stands out from the dark panel.
    painter.fillRect(swatch.adjusted(1, 1, -1, -1), d->current);

    QFont font = this->font();
    font.setPixelSize(scaled(10));
    painter.setFont(font);
    painter.setPen(Qt::white);
    // Each line gets half of the swatch's height, which fits the two lines that getColorInfoText()
    // returns.
    QRect line(swatch.right() + 1 + scaled(4), swatch.top(), 0, swatch.height() / 2);
    line.setRight(rect.right());
    for (const QString& text : getColorInfoText(d->current).split('\n')) {
        painter.drawText(line, Qt::AlignLeft | Qt::AlignAbsolute | Qt::AlignVCenter, text);
        line.translate(0, line.height());
    }
}

#include "moc_NuvoColorSnapperWidget.cpp"
