/*
 * Measures its content once in the constructor, takes that as its fixed size and stays centred by
 * filtering events of the parent. Each paint works out the layout anew: contentIn() places the
 * content, partsOf() splits it into ring and text, and drawSpinner() draws the ring at the present
 * angle. A timer advances the angle and requests the next paint. It runs only while the spinner
 * plays and the widget is visible, so playing and showing can happen in either order.
 */
#include "ui/controls/NuvoWaitingWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/theme/NuvoSkin.h"

#include <QEvent>
#include <QPainter>
#include <QTimer>
#include <QtMath>

using namespace kuiopt;

namespace {

// With 15 degrees every 40 ms, a full turn takes 24 ticks, or 960 ms.
constexpr int TickInterval = 40;
constexpr int TickAngle = 15;
constexpr int ArcAngle = 120;
constexpr int TwelveOClock = 90;
constexpr int TextSize = 12;
constexpr int Padding = 16;

// The sizes of spinners in design pixels, and the distance of the text beside or below them.
constexpr struct Spinner
{
    int sizeType;
    int side;
    double halfThickness;
    int textDistance;
    // Covers the top padding, the distance and the bottom padding when the text is below: 16 + 10
    // + 16 = 42 for the ring of 32, and 16 + 16 + 16 = 48 for that of 64.
    int roomForText;
} Spinners[] = {
    {WaitingSize14, 14, 1.0, 6, 0}, {WaitingSize24, 24, 1.5, 0, 0},   {WaitingSize32, 32, 2.0, 10, 42},
    {WaitingSize48, 48, 3.0, 0, 0}, {WaitingSize64, 64, 4.0, 16, 48},
};

// Finds the ring by its bit, ignoring the text bit: WaitingTextBelow32 is 16 | 1 and matches
// WaitingSize32. WaitingTextOnly is 128 | 1 and matches no entry, so callers must expect null.
const Spinner* spinnerOf(int sizeType)
{
    for (const Spinner& spinner : Spinners) {
        if (sizeType & spinner.sizeType)
            return &spinner;
    }
    return nullptr;
}

struct Colors
{
    // The box stays an invalid colour for WaitingPlain, which paints no box.
    QColor box, arc, track;
};

QColor withAlpha(QColor color, double alpha)
{
    color.setAlphaF(alpha);
    return color;
}

Colors colorsOf(NuvoWaitingBgType type)
{
    const bool isDark = KDrawHelper::isDarkSkin();
    if (type == WaitingDarkBox)
        return {isDark ? withAlpha(QColor(76, 77, 78), 0.9) : withAlpha(Qt::black, 0.6),
                withAlpha(Qt::white, isDark ? 0.8 : 1.0), withAlpha(Qt::white, 0.4)};
    if (type == WaitingPlain)
        return {QColor(), isDark ? withAlpha(QColor(73, 143, 242), 0.85) : QColor(65, 127, 249),
                isDark ? withAlpha(Qt::white, 0.2) : withAlpha(QColor(54, 66, 90), 0.1)};
    return {};
}

} // namespace

class NuvoWaitingWidget::Private
{
public:
    bool hasText() const { return !text.isEmpty(); }
    bool isTextBeside() const { return hasText() && spinner && spinner->sizeType == WaitingSize14; }

    // Returns the width rounded up. A text that lacks a part of a pixel is cut off.
    int textWidth(const QFont& font) const { return qCeil(QFontMetricsF(font).horizontalAdvance(text)); }

    // Must agree with partsOf(), which divides the same space again. Needs the text, the spinner
    // and the final font to be set.
    QSize measuredContent(const QFont& font) const
    {
        const int textWidth = this->textWidth(font);
        const int side = spinner ? scaled(spinner->side) : 0;
        if (!hasText())
            return QSize(side, side);
        if (!spinner)
            return QSize(scaled(2 * Padding) + textWidth, scaled(36));
        // The 38 are 16 of padding on the left, 6 between ring and text, and 16 on the right.
        if (isTextBeside())
            return QSize(textWidth + scaled(38) + side, scaled(36));
        return QSize(qMax(side, scaled(2 * Padding) + textWidth),
                     side + scaled(TextSize) + scaled(spinner->roomForText));
    }

    struct Parts
    {
        QRect spinner, text;
    };

    // Returns the content's rectangle in rect, which may be too narrow for the whole text.
    QRect contentIn(const QRect& rect) const
    {
        return calcCenterRect(rect, contentSize.boundedTo(rect.size()));
    }

    // Lays out from left to right; paintEvent() mirrors the result for right-to-left languages. A
    // missing part gets an empty rectangle.
    Parts partsOf(const QRect& rect, const QFont& font) const
    {
        const int side = spinner ? scaled(spinner->side) : 0;
        const QRect content = contentIn(rect);
        if (!hasText())
            return {calcCenterRect(rect, QSize(side, side)), QRect()};
        QRect inner = content.adjusted(scaled(Padding), 0, -scaled(Padding), 0);
        if (!spinner)
            return {QRect(), inner};
        if (isTextBeside()) {
            const QRect spinnerRect = cutRectLeft(inner, QSize(side, side));
            inner.setLeft(inner.left() + scaled(spinner->textDistance));
            // In a narrow parent, the text may use half of the right padding before it is
            // shortened.
            inner.setWidth(qMin(textWidth(font), content.right() - scaled(Padding / 2) - inner.left()));
            return {spinnerRect, inner};
        }
        // For the ring of 32 at a scale of 1, the content is 86 high: the ring takes rows 16 to
        // 47, the text rows 58 to 69, and 16 rows stay free below.
        inner.setBottom(inner.bottom() - scaled(Padding));
        const QRect textRect = cutRectBottom(inner, scaled(TextSize));
        const int bottom = textRect.top() - scaled(spinner->textDistance);
        // Uses the full content width, because a short text can leave less room between the
        // paddings than the ring needs.
        const QRect above(content.left(), bottom - side, content.width(), side);
        return {calcCenterRect(above, QSize(side, side)), textRect};
    }

    // Needs a spinner. The caller checks isPlaying, which startPlay() sets only if there is one.
    void drawSpinner(QPainter& painter, const QRect& rect, const Colors& colors) const
    {
        // A pen paints half its width on each side of the line. Insetting by that half keeps the
        // ring inside rect: a ring of 48 has a pen of 6 around an ellipse of 42.
        const double half = Scaling::dpiScaled(spinner->halfThickness);
        const QRectF middle = QRectF(rect).adjusted(half, half, -half, -half);
        painter.setBrush(Qt::NoBrush);
        painter.setPen(QPen(colors.track, 2 * half));
        painter.drawEllipse(middle);
        painter.setPen(QPen(colors.arc, 2 * half, Qt::SolidLine, Qt::RoundCap));
        // Angles are in sixteenths of a degree, clockwise.
        painter.drawArc(middle, (TwelveOClock - angle) * 16, -ArcAngle * 16);
    }

    NuvoWaitingBgType backgroundType;
    QString text;
    const Spinner* spinner = nullptr;
    QSize contentSize;
    QTimer timer;
    // In degrees clockwise from twelve o'clock, from 0 to 345.
    int angle = 0;
    // Tells whether the spinner should turn. Stays true while the widget is hidden, so that
    // showing it resumes the turning.
    bool isPlaying = false;
    bool fillsAll = false;
};

NuvoWaitingWidget::NuvoWaitingWidget(QWidget* parent, NuvoWaitingSizeType sizeType,
                                     NuvoWaitingBgType backgroundType, bool popup, const QString& text)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    d->backgroundType = backgroundType;
    d->spinner = spinnerOf(sizeType);
    // Without the text flag, a passed text is dropped. With it, there is always some text.
    if (sizeType & WaitingWithText)
        d->text = text.isEmpty() ? tr("resource loading...") : text;
    if (popup)
        setWindowFlags(Qt::Tool | Qt::FramelessWindowHint);
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DeleteOnClose);
    // The user may be typing in another window.
    setAttribute(Qt::WA_ShowWithoutActivating);

    // The font must be final before the content is measured, since the fixed size depends on the
    // text's width.
    QFont textFont = font();
    textFont.setBold(false);
    textFont.setPixelSize(scaledForText(TextSize));
    setFont(textFont);
    d->contentSize = d->measuredContent(font());
    setFixedSize(d->contentSize);
    setAccessibleName(d->hasText() ? d->text : tr("Loading"));

    d->timer.setInterval(TickInterval);
    connect(&d->timer, &QTimer::timeout, this, &NuvoWaitingWidget::onSetTransformAngle);
    // The widget isn't visible yet, so this only records the wish; showEvent() starts the timer.
    if (!d->hasText())
        startPlay();
    moveToMiddle();
    if (parent) {
        parent->installEventFilter(this);
        // A window doesn't move with its parent's window automatically.
        if (popup)
            parent->window()->installEventFilter(this);
    }
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &NuvoWaitingWidget::resetBgColor);
}

NuvoWaitingWidget::~NuvoWaitingWidget() = default;

void NuvoWaitingWidget::startPlay()
{
    d->isPlaying = d->spinner;
    updateTimer();
}

void NuvoWaitingWidget::stopPlay()
{
    d->isPlaying = false;
    updateTimer();
}

// Brings the timer in line with isPlaying and visibility. Leaves a running timer alone, because
// start() would begin its interval again. Repaints even when stopping, so that the ring
// disappears.
void NuvoWaitingWidget::updateTimer()
{
    if (!d->isPlaying || !isVisible())
        d->timer.stop();
    else if (!d->timer.isActive())
        d->timer.start();
    update();
}

void NuvoWaitingWidget::setFillAllBg(bool fill)
{
    d->fillsAll = fill;
    update();
}

QSize NuvoWaitingWidget::contentSize() const
{
    return d->contentSize;
}

QString NuvoWaitingWidget::text() const
{
    return d->text;
}

void NuvoWaitingWidget::onSetTransformAngle()
{
    d->angle = (d->angle + TickAngle) % 360;
    update();
}

// Repaints the widget, which always reads the skin's present colours.
void NuvoWaitingWidget::resetBgColor()
{
    update();
}

void NuvoWaitingWidget::moveToMiddle()
{
    const QWidget* const parent = parentWidget();
    if (!parent)
        return;
    // A window is placed in screen coordinates, a child in those of its parent.
    const QPoint origin = isWindow() ? parent->mapToGlobal(QPoint()) : QPoint();
    move(calcCenterRect(QRect(origin, parent->size()), size()).topLeft());
    update();
}

// Follows the parent but never consumes its events.
bool NuvoWaitingWidget::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
        moveToMiddle();
        break;
    case QEvent::Show:
    case QEvent::Hide:
        // Qt shows and hides a child with its parent, but a separate window needs this. Events of
        // the parent's window count only if that window is the parent itself.
        if (isWindow() && watched == parent())
            setVisible(event->type() == QEvent::Show);
        break;
    default:
        break;
    }
    return QWidget::eventFilter(watched, event);
}

void NuvoWaitingWidget::showEvent(QShowEvent* event)
{
    moveToMiddle();
    updateTimer();
    QWidget::showEvent(event);
}

void NuvoWaitingWidget::hideEvent(QHideEvent* event)
{
    // Doesn't rely on updateTimer(), since isVisible() can stay true when a window is minimised.
    d->timer.stop();
    QWidget::hideEvent(event);
}

void NuvoWaitingWidget::paintEvent(QPaintEvent*)
{
    // A narrow parent cuts off both ends of the widget.
    const bool isWhole = isWindow() || !d->hasText();
    // Limits the layout to the part inside the parent. A widget 200 wide in a parent 120 wide is
    // at x = -40, so its columns 40 to 159 are laid out and the text is shortened to fit.
    const QRect shown = isWhole ? rect() : rect() & QRect(-x(), 0, parentWidget()->width(), height());
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const Colors colors = colorsOf(d->backgroundType);
    if (d->backgroundType == WaitingDarkBox && d->hasText()) {
        const QRect box = d->fillsAll ? rect() : d->contentIn(shown);
        const double radius = Scaling::dpiScaled(2);
        painter.setPen(withAlpha(Qt::white, 0.3));
        painter.setBrush(colors.box);
        // The inset leaves room for the border's pen, which would otherwise be cut off at the
        // widget's edge.
        painter.drawRoundedRect(QRectF(box).adjusted(1, 1, -1, -1), radius, radius);
    }

    const Private::Parts parts = d->partsOf(shown, font());
    const auto mirrored = [&](const QRect& part) {
        return QStyle::visualRect(layoutDirection(), shown, part);
    };
    if (d->hasText()) {
        const QColor plainText = KDrawHelper::getColorFromTheme("common", "text-soft", QColor(79, 93, 121));
        painter.setPen(d->backgroundType == WaitingDarkBox ? QColor(Qt::white) : plainText);
        // The text's rectangle doesn't grow with the user's text size, but the font does.
        // TextDontClip keeps taller letters whole.
        painter.drawText(mirrored(parts.text), Qt::AlignCenter | Qt::TextDontClip,
                         fontMetrics().elidedText(d->text, Qt::ElideRight, parts.text.width()));
    }
    if (d->isPlaying)
        d->drawSpinner(painter, mirrored(parts.spinner), colors);
}

#include "moc_NuvoWaitingWidget.cpp"
