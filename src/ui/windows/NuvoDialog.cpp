/*
 * Runs a dialog whose contents are created when it is first shown, and which as a frameless window
 * leaves room for a shadow, has a close button and can be dragged by empty places. setVisible()
 * drives the order: contents, close button, default button, limit to the screen, then the base
 * class shows the window, and showEvent() looks for a default button again and sets the mask.
 * Close button, mask, frame size and drag area all build on shadowMargins(), so followShadow() has
 * to run after a change to it. The show path, setDefault() and the Return key share one remembered
 * main default button.
 */
#include "ui/windows/NuvoDialog.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPositions.h"
#include "ui/controls/EnclosingDialog.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/Scaling.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/WindowMoving.h"
#include "ui/windows/WindowShape.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPushButton>
#include <QScreen>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformtheme.h>

using namespace KDrawHelper;

struct NuvoDialog::Private
{
    explicit Private(NuvoDialog* dialog)
        : supports(*dialog->getThemeSupports())
    {}

    // Held by reference, so the object must already exist while the dialog is being constructed
    // and must live as long as the dialog. Border radius and width are kept there, not in this
    // struct.
    NuvoThemeSupports& supports;
    NuvoCloseButton* closeButton = nullptr;
    QPoint closeButtonGaps = Scaling::dpiScaledPoint(4, 4);
    QMargins shadowMargins;
    // While this is false, shadowMargins() works the margins out from the theme. Nothing resets
    // it, so margins that were once given stay in force through later skin changes.
    bool areMarginsGiven = false;
    bool isDragable = false;
    bool isCloseButtonWanted = false;
    // Set by the first setVisible(true). Until then, a request for the close button is only noted
    // in isCloseButtonWanted.
    bool isDisplayReady = false;
    bool isShadowOverlapped = false;
    // The button that gets the default state back when setDefault() is called with null. The
    // QPointer turns null if the button is deleted, after which a new one can be adopted.
    QPointer<QAbstractButton> mainDefault;
    WindowMoving moving;
};

namespace {

// The mark is stored on the child itself, so there is no list that would have to be updated when a
// child is deleted.
constexpr char DragProperty[] = "dragAreaFlag";

// The toolkit's and Qt's push buttons are asked through separate casts. Null and other kinds of
// button, such as a QToolButton, give false.
bool isAutoDefault(const QAbstractButton* button)
{
    if (const auto* const own = qobject_cast<const NuvoButton*>(button))
        return own->autoDefault();
    const auto* const standard = qobject_cast<const QPushButton*>(button);
    return standard && standard->autoDefault();
}

bool isDefaultButton(const QAbstractButton* button)
{
    if (const auto* const own = qobject_cast<const NuvoButton*>(button))
        return own->isDefault();
    const auto* const standard = qobject_cast<const QPushButton*>(button);
    return standard && standard->isDefault();
}

// Changes the toolkit's buttons only. For a QPushButton this does nothing, so the default state of
// Qt's own buttons is left to Qt.
void makeDefault(QAbstractButton* button, bool isDefault)
{
    if (auto* const own = qobject_cast<NuvoButton*>(button))
        own->setDefault(isDefault);
}

} // namespace

NuvoDialog::NuvoDialog(QWidget* parent, Qt::WindowFlags flags)
    : VuviZiDelayInit(parent, flags)
    , d(std::make_unique<Private>(this))
{
    qRegisterMetaType<QMargins>("QMargins"); // for properties that are read and written by name
    setWindowFlag(Qt::WindowContextHelpButtonHint, false);
    if (flags & Qt::FramelessWindowHint) {
        setAttribute(Qt::WA_TranslucentBackground);
        d->shadowMargins = Scaling::dpiScaledMargins(10, 10, 10, 10);
        d->isDragable = true;
        d->isCloseButtonWanted = true;
        // Compositing can be switched on or off while the dialog is open, and the mask is needed
        // only while it is off.
        connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
                &NuvoDialog::resetWindowShape);
        if (const NuvoSkin* const skin = currentSkin())
            connect(skin, &NuvoSkin::skinChanged, this, &NuvoDialog::followShadow);
    }
    resize(Scaling::dpiScaledSize(800, 600));
}

NuvoDialog::~NuvoDialog() = default;

void NuvoDialog::init() {}

int NuvoDialog::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoDialog::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius);
}

int NuvoDialog::borderWidth() const
{
    return d->supports.borderWidth();
}

// Shadow margins.

bool NuvoDialog::isInWindowFrame() const
{
    return isWindow() && !(windowFlags() & Qt::FramelessWindowHint) && !d->areMarginsGiven;
}

// The order of the cases matters: given margins win even inside a window manager's frame, then a
// framed window has none, and only then does the theme decide.
QMargins NuvoDialog::shadowMargins() const
{
    if (d->areMarginsGiven)
        return d->shadowMargins;
    if (isInWindowFrame())
        return QMargins();
    KDrawShadowArgs usual;
    usual.radius = borderRadius();
    usual.offsetX = 0;
    usual.offsetY = 4;
    usual.blurRadius = 32;
    usual.spreadRadius = 0;
    KDrawShadowArgs args;
    args.initFrom(themeClassName(), usual);
    return contentsMarginsOfShadow(args);
}

QMargins NuvoDialog::shadowContentsMargins()
{
    return shadowMargins();
}

void NuvoDialog::setShadowContentsMargins(const QMargins& margins)
{
    if (margins == d->shadowMargins)
        return;
    d->shadowMargins = margins;
    // Must be set before followShadow(), which reads the margins through shadowMargins() and would
    // otherwise still get those of the theme.
    d->areMarginsGiven = true;
    followShadow();
    if (isVisible())
        update();
}

// Gives the narrowest side, so stored margins of 10, 6, 10 and 14 result in 6.
int NuvoDialog::shadowMargin() const
{
    const QMargins& margins = d->shadowMargins;
    return std::min({margins.left(), margins.top(), margins.right(), margins.bottom()});
}

void NuvoDialog::setShadowMargin(int margin)
{
    setShadowContentsMargins(QMargins(margin, margin, margin, margin));
}

bool NuvoDialog::shadowOverlappedMode() const
{
    return d->isShadowOverlapped;
}

void NuvoDialog::setShadowOverlappedMode(bool overlapped)
{
    if (overlapped == d->isShadowOverlapped)
        return;
    d->isShadowOverlapped = overlapped;
    if (isVisible())
        update();
}

bool NuvoDialog::needFullStrentch() const
{
    return isMaximized() || isFullScreen();
}

double NuvoDialog::shadowColorMultiplier() const
{
    return 0.75;
}

// Returns the space around the frame, which is never negative.
QMargins NuvoDialog::room() const
{
    const QMargins margins = shadowMargins();
    return QMargins(qMax(0, margins.left()), qMax(0, margins.top()), qMax(0, margins.right()),
                    qMax(0, margins.bottom()));
}

// Only a frameless window contains its shadow. With a room of 10 on each side, an 800 × 600 window
// has a frame of 780 × 580.
QSize NuvoDialog::frameSize() const
{
    const QMargins room = this->room();
    return windowFlags() & Qt::FramelessWindowHint ? size().shrunkBy(room) : size();
}

// The inverse of frameSize(): with a room of 10 on each side, a frame of 300 × 200 needs a
// frameless window of 320 × 220. A size with a negative side is ignored, while 0 × 0 is accepted.
void NuvoDialog::setFrameSize(const QSize& size, bool fixed)
{
    if (!size.isValid())
        return;
    const QSize whole = windowFlags() & Qt::FramelessWindowHint ? size.grownBy(room()) : size;
    if (fixed)
        setFixedSize(whole);
    else
        resize(whole);
}

// Puts the visible frame, not the shadow's corner, at the position. For (100, 100) and a room of
// 10, a frameless window moves to (90, 90).
void NuvoDialog::moveFrame(const QPoint& position)
{
    const QMargins room = this->room();
    move(windowFlags() & Qt::FramelessWindowHint ? position - QPoint(room.left(), room.top()) : position);
}

// Close button.

void NuvoDialog::ensureCloseBtn()
{
    if (d->closeButton)
        return;
    d->closeButton = new NuvoCloseButton(this, true);
    d->closeButton->setProperty("qtspyName", "dialog_closeBtn");
    // Return in a text field must not press the close button.
    d->closeButton->setAutoDefault(false);
    connect(d->closeButton, &NuvoCloseButton::clicked, this, &NuvoDialog::onBtnClose);
}

// Has to be called again whenever size, margins or gaps change, as the button isn't in a layout.
// In an 800 × 600 window with a room of 10, the frame's right() is 789. A button 30 wide with gaps
// of 4 then goes to (755, 14), and visualRect() mirrors that to (15, 14) for right-to-left
// languages.
void NuvoDialog::reposDefaultCloseBtn()
{
    if (!d->closeButton)
        return;
    const QRect frame = rect().marginsRemoved(room());
    const QPoint gaps = defaultCloseBtnTopRightOffset();
    const QPoint place(frame.right() - d->closeButton->width() - gaps.x(), frame.top() + gaps.y());
    d->closeButton->move(
        QStyle::visualRect(layoutDirection(), frame, QRect(place, d->closeButton->size())).topLeft());
}

QPoint NuvoDialog::defaultCloseBtnTopRightOffset() const
{
    return d->closeButtonGaps;
}

void NuvoDialog::ensureDisplayInit()
{
    // The exchange marks the dialog as ready before anything else happens, because
    // setDefaultCloseBtnVisible() refuses to create the button until then. It also makes later
    // calls return here.
    if (std::exchange(d->isDisplayReady, true) || !d->isCloseButtonWanted || d->closeButton)
        return;
    setDefaultCloseBtnVisible(true);
}

bool NuvoDialog::hasDisplayInited() const
{
    return d->isDisplayReady;
}

// Before the button exists, this reports the wish. Afterwards it reports isVisible(), which is
// false while the dialog itself is hidden.
bool NuvoDialog::defaultCloseBtnVisible() const
{
    return d->closeButton ? d->closeButton->isVisible() : d->isCloseButtonWanted;
}

void NuvoDialog::setDefaultCloseBtnVisible(bool visible)
{
    d->isCloseButtonWanted = visible;
    if (!d->closeButton) {
        if (!visible || !d->isDisplayReady)
            return;
        ensureCloseBtn();
        reposDefaultCloseBtn();
    }
    d->closeButton->setVisible(visible);
    // With this attribute on the dialog, its children would get no mouse events either, and the
    // close button couldn't be clicked.
    if (visible)
        setAttribute(Qt::WA_TransparentForMouseEvents, false);
}

QPoint NuvoDialog::defaultCloseBtnGaps() const
{
    return d->closeButtonGaps;
}

void NuvoDialog::setDefaultCloseBtnGaps(const QPoint& gaps)
{
    if (gaps == d->closeButtonGaps)
        return;
    d->closeButtonGaps = gaps;
    reposDefaultCloseBtn();
}

void NuvoDialog::onBtnClose()
{
    // A slot connected to the signal may delete the dialog, in which case close() must not be
    // called.
    const QPointer<NuvoDialog> alive(this);
    Q_EMIT defaultCloseBtnClicked();
    if (alive)
        close();
}

// Visibility and default button.

void NuvoDialog::setVisible(bool visible)
{
    // Has to be determined before the base class shows the dialog, since isVisible() is true
    // afterwards. Calling setVisible(true) on a visible dialog thus neither resizes it nor chooses
    // a default button again.
    const bool isShown = visible && !isVisible();
    if (visible) {
        // Comes first because init() creates the contents: the buttons have to exist for
        // adoptMainDefault(), and the size set there is the one to be limited.
        ensureInit();
        ensureDisplayInit();
        adoptMainDefault();
        if (isShown && isWindow() && !needFullStrentch())
            fitToScreen();
    }
    VuviZiDelayInit::setVisible(visible);
    // Qt does this only for its own push buttons.
    if (isShown)
        chooseFirstDefault();
    const QPlatformTheme* const theme = QGuiApplicationPrivate::platformTheme();
    if (d->mainDefault && isActiveWindow() && theme &&
        theme->themeHint(QPlatformTheme::DialogSnapToDefaultButton).toBool())
        QCursor::setPos(d->mainDefault->mapToGlobal(d->mainDefault->rect().center()));
}

// Limits the size so that the lower edge, where the buttons are, isn't below the screen's.
void NuvoDialog::fitToScreen()
{
    // Without a place of its own, the dialog opens over its parent, or on the screen with the mouse.
    const QWidget* const placed = testAttribute(Qt::WA_Moved) ? this : parentWidget();
    const QScreen* const there =
        QGuiApplication::screenAt(placed ? placed->window()->geometry().center() : QCursor::pos());
    const QRect available = (there ? there : screen())->availableGeometry();
    const QMargins room = this->room();
    // The shadow may extend beyond the right and lower edges, only the frame has to fit. With 1366
    // × 728 available and a room of 10, the limit is 1376 × 738, so a frameless window of 800 ×
    // 900 shrinks to 800 × 738.
    QSize free = available.size().grownBy(QMargins(0, 0, room.right(), room.bottom()));
    if (!(windowFlags() & Qt::FramelessWindowHint))
        free.rheight() -= style()->pixelMetric(QStyle::PM_TitleBarHeight, nullptr, this);
    if (const QSize size = this->size().boundedTo(free); size != this->size())
        resize(size);
}

// Finds a button that became the default one before it was in the dialog, or that is one of Qt's.
void NuvoDialog::adoptMainDefault()
{
    // An empty list makes the search fail at once, so a main default button that is already known
    // is kept.
    const QList<QAbstractButton*> buttons = d->mainDefault ? QList<QAbstractButton*>() : ownButtons();
    const auto found = std::find_if(buttons.begin(), buttons.end(), [this](const QAbstractButton* button) {
        // ownButtons() also returns buttons of a dialog embedded in this one, and their default
        // button must not become this dialog's.
        return isDefaultButton(button) && enclosingDialog(button) == this;
    });
    if (found == buttons.end())
        return;
    makeDefault(*found, true);
    d->mainDefault = *found;
}

void NuvoDialog::chooseFirstDefault()
{
    // The focus chain is a ring, so both searches below end when they are back at this widget.
    QWidget* const start = focusWidget() ? focusWidget() : this;
    if (d->mainDefault) {
        if (start->focusPolicy() != Qt::NoFocus || !qobject_cast<NuvoButton*>(d->mainDefault))
            return;
        QWidget* first = start->nextInFocusChain();
        while (first != start && first->focusPolicy() == Qt::NoFocus)
            first = first->nextInFocusChain();
        // If the first widget to get the focus is a button other than the main default one, the
        // main default button gets it instead. With Help before OK, the focus goes to OK. With a
        // text field first, it is left alone, so that the user can type at once.
        if (first != d->mainDefault && qobject_cast<QAbstractButton*>(first))
            d->mainDefault->setFocus();
        return;
    }
    // An embedded dialog doesn't choose a default button by itself, as the window around it may
    // have its own.
    if (!isWindow())
        return;
    for (QWidget* widget = start->nextInFocusChain(); widget != start; widget = widget->nextInFocusChain()) {
        auto* const button = qobject_cast<QAbstractButton*>(widget);
        if (button && isAutoDefault(button)) {
            makeDefault(button, true);
            d->mainDefault = button;
            return;
        }
    }
}

// Returns the buttons that belong to this dialog. It may contain another dialog, or be a part of another
// window.
QList<QAbstractButton*> NuvoDialog::ownButtons() const
{
    QList<QAbstractButton*> buttons;
    for (QAbstractButton* const button : findChildren<QAbstractButton*>()) {
        // The first condition covers everything inside this window, the second the case in which
        // the dialog is itself embedded. Buttons in separate child windows meet neither.
        if (button->window() == this || enclosingDialog(button) == this)
            buttons.append(button);
    }
    return buttons;
}

// Clears the default state of the other buttons, but doesn't set that of the given one. If OK is
// the main default button, setDefault(Cancel) clears OK yet still remembers it, and
// setDefault(nullptr) then makes OK the default again. The given button is remembered only if
// there is no main default button among the dialog's own.
void NuvoDialog::setDefault(QAbstractButton* button)
{
    bool isMainHere = false;
    const QList<QAbstractButton*> buttons = ownButtons();
    for (QAbstractButton* const other : buttons) {
        isMainHere = isMainHere || other == d->mainDefault;
        if (other != button)
            makeDefault(other, false);
    }
    if (!isMainHere)
        d->mainDefault = button;
    else if (!button)
        makeDefault(d->mainDefault, true);
}

void NuvoDialog::setMainDefault(QAbstractButton* button)
{
    // Without a remembered button, setDefault() stores the new one, even if it is null.
    d->mainDefault.clear();
    setDefault(button);
}

void NuvoDialog::keyPressEvent(QKeyEvent* event)
{
    const bool isPlain = event->modifiers() == Qt::NoModifier;
    // Enter on the keypad counts even with further modifiers such as Shift, whereas Shift+Return
    // goes to the base class.
    const bool isKeypadEnter = event->key() == Qt::Key_Enter && event->modifiers() & Qt::KeypadModifier;
    if ((isPlain && (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)) || isKeypadEnter) {
        // Qt may have made another button the default one as well, because it only knows its own.
        const QList<QAbstractButton*> buttons = QList<QAbstractButton*>({d->mainDefault}) + ownButtons();
        for (QAbstractButton* const button : buttons) {
            if (!isDefaultButton(button) || !button->isVisible())
                continue;
            if (button->isEnabled())
                button->click();
            // A disabled default button still uses up the key, so no other button is pressed in
            // its place.
            return;
        }
    }
    VuviZiDelayInit::keyPressEvent(event);
}

void NuvoDialog::showEvent(QShowEvent* event)
{
    // Places the dialog over its parent.
    if ((windowFlags() & Qt::Dialog) == Qt::Dialog)
        VuviZiDelayInit::showEvent(event);
    else
        event->ignore();
    // A QDialogButtonBox has chosen its default button only now. Later, Qt chooses one if there is none.
    adoptMainDefault();
    resetWindowShape();
    // Otherwise, lists in a dialog that is shown again could open in the screen's corner.
    if (isWindow())
        platform::trackPosition(windowHandle());
}

void NuvoDialog::resizeEvent(QResizeEvent* event)
{
    VuviZiDelayInit::resizeEvent(event);
    followShadow();
}

// Adapts close button and outline to the space that the shadow leaves.
void NuvoDialog::followShadow()
{
    reposDefaultCloseBtn();
    resetWindowShape();
}

// Cuts the window to its outline if there is no compositing manager, because translucent pixels would be
// black.
void NuvoDialog::resetWindowShape()
{
    if (!testAttribute(Qt::WA_TranslucentBackground))
        return;
    if (isCutToOutline())
        setMask(roundedRegion(rect().marginsRemoved(shadowMargins()), borderRadius()));
    else
        clearMask();
}

bool NuvoDialog::isCutToOutline() const
{
    return testAttribute(Qt::WA_TranslucentBackground) && !platform::Compositing::isActive() &&
           !needFullStrentch();
}

// Moving by empty places.

bool NuvoDialog::areaDragable() const
{
    return d->isDragable;
}

void NuvoDialog::setAreaDragable(bool dragable)
{
    d->isDragable = dragable;
}

void NuvoDialog::addChildToDragArea(QWidget* child)
{
    if (!child)
        return;
    child->setProperty(DragProperty, true);
    // The child may handle mouse events itself.
    child->installEventFilter(this);
}

void NuvoDialog::removeChildFromDragArea(QWidget* child)
{
    if (!child)
        return;
    child->setProperty(DragProperty, false);
    child->removeEventFilter(this);
}

bool NuvoDialog::isChildWithinDragArea(const QWidget* child) const
{
    return child && child->property(DragProperty).toBool();
}

// The first visible child at the position decides, and without one the place is empty and can be
// dragged. A marked child counts only where it has no widget of its own: for a child at (20, 20)
// and the position (50, 30), childAt() is asked about (30, 10).
bool NuvoDialog::isDragPosition(const QPoint& position) const
{
    const QRect contents = needFullStrentch() ? rect() : rect().marginsRemoved(shadowMargins());
    if (!d->isDragable || !contents.contains(position))
        return false;
    for (QObject* const object : children()) {
        const auto* const child = qobject_cast<const QWidget*>(object);
        if (!child || child->isWindow() || !child->isVisible() || !child->geometry().contains(position))
            continue;
        return isChildWithinDragArea(child) && !child->childAt(position - child->pos());
    }
    return true;
}

// Returns true only if there was a new position to apply, which lets eventFilter() keep just those
// events from the child.
bool NuvoDialog::followMouse(const QMouseEvent& event)
{
    const std::optional<QPoint> position = d->moving.follow(event);
    if (position)
        moveWithMouse(*position);
    return position.has_value();
}

void NuvoDialog::moveWithMouse(const QPoint& position)
{
    move(position);
}

bool NuvoDialog::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress && watched->property(DragProperty).toBool()) {
        const auto* const mouse = static_cast<QMouseEvent*>(event);
        // The event's own position is relative to the child, so the global one is converted to the
        // dialog's coordinates.
        if (mouse->button() == Qt::LeftButton && isDragPosition(mapFromGlobal(mouse->globalPos()))) {
            d->moving.start(this, mouse->globalPos());
            return true;
        }
    } else if (event->type() == QEvent::MouseMove || event->type() == QEvent::MouseButtonRelease) {
        // Events of the dialog itself are left to its mouse handlers, which call followMouse()
        // too.
        if (watched != this && followMouse(*static_cast<QMouseEvent*>(event)))
            return true;
    }
    return VuviZiDelayInit::eventFilter(watched, event);
}

void NuvoDialog::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && isDragPosition(event->pos()))
        d->moving.start(this, event->globalPos());
    VuviZiDelayInit::mousePressEvent(event);
}

void NuvoDialog::mouseMoveEvent(QMouseEvent* event)
{
    followMouse(*event);
    VuviZiDelayInit::mouseMoveEvent(event);
}

void NuvoDialog::mouseReleaseEvent(QMouseEvent* event)
{
    followMouse(*event);
    VuviZiDelayInit::mouseReleaseEvent(event);
}

#include "moc_NuvoDialog.cpp"
