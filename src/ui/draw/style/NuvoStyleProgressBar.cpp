/*
 * Paints progress bars in three steps, groove, contents and label, each of which goes back through
 * proxy(). For a themed bar, the contents step paints the background over the whole bar and then a
 * rounded chunk whose place comes from chunkOf() and filledPart(). A bar whose minimum and maximum
 * are both 0 is waiting: its chunk is placed by a clock that all such bars share, and each
 * painting of a visible bar orders the next one with a single-shot timer. Bars without a theme
 * class are left to QProxyStyle.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/WholePixels.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QPainter>
#include <QStyleOption>
#include <QTimer>
#include <QWidget>

using namespace KDrawHelper;

namespace {

constexpr int WaitingPeriod = 1500; // milliseconds
constexpr int WaitingTick = 30;

bool isWaiting(const QStyleOptionProgressBar* bar)
{
    return bar->minimum == 0 && bar->maximum == 0;
}

// Returns the start and length of the filled part, measured from the bar's start. The part is at least as
// long as it is thick, so that its ends stay round.
std::pair<int, int> filledPart(const QStyleOptionProgressBar* bar, int length, int thickness)
{
    if (isWaiting(bar)) {
        // Started by the first waiting bar that is painted and never restarted, so that all
        // waiting bars move in step and need no state of their own.
        static const QElapsedTimer clock = [] {
            QElapsedTimer started;
            started.start();
            return started;
        }();
        const int piece = qMax(length / 3, thickness);
        const int way = length + piece - 2 * thickness;
        // The end runs from one thickness inside the bar to beyond its far end, and the piece is
        // cut off at both ends. With length 300 and thickness 20, piece is 100 and way is 360: at
        // 0 ms the result is {0, 20}, at 750 ms {100, 100} and at 1499 ms {279, 21}.
        const int end = thickness + int((clock.elapsed() % WaitingPeriod) * way / WaitingPeriod);
        const int start = qMax(0, end - piece);
        return {start, qMin(end, length) - start};
    }
    // 64 bits, because the distance between two int limits, and its product with the length below,
    // can exceed an int.
    const qint64 range = qint64(bar->maximum) - bar->minimum;
    const qint64 done = qint64(bar->progress) - bar->minimum;
    // Covers an empty or reversed range and a progress at or below the minimum.
    if (range <= 0 || done <= 0)
        return {0, 0};
    const int filled = int(length * qMin(done, range) / range);
    // With length 300, range 200 and thickness 20, a progress of 50 gives 75, and a progress of 1
    // gives 1, which is raised to 20. What rounds down to 0 stays empty.
    return {0, filled > 0 ? qMin(length, qMax(filled, thickness)) : 0};
}

QRect chunkOf(const QStyleOptionProgressBar* bar)
{
    const QRect rect = bar->rect;
    if (bar->orientation == Qt::Vertical) {
        const auto [start, length] = filledPart(bar, rect.height(), rect.width());
        // Vertical bars fill from the bottom unless inverted: in a height of 100, a part of 30
        // starts at 70.
        const int top = bar->invertedAppearance ? start : rect.height() - start - length;
        return QRect(rect.left(), rect.top() + top, rect.width(), length);
    }
    const auto [start, length] = filledPart(bar, rect.width(), rect.height());
    // Right-to-left layout and inverted appearance cancel each other out.
    const bool isMirrored = (bar->direction == Qt::RightToLeft) != bar->invertedAppearance;
    const int left = isMirrored ? rect.width() - start - length : start;
    return QRect(rect.left() + left, rect.top(), length, rect.height());
}

// Repaints the bar once. If it is visible and still waiting, painting calls this function again.
void repaintSoon(QWidget* bar)
{
    const QString name = QStringLiteral("waitingTick");
    // The timer is a child of the bar and found by its name, so each bar has one, which is deleted
    // with it.
    auto* tick = bar->findChild<QTimer*>(name, Qt::FindDirectChildrenOnly);
    if (!tick) {
        tick = new QTimer(bar);
        tick->setObjectName(name);
        tick->setSingleShot(true);
        QObject::connect(tick, &QTimer::timeout, bar, QOverload<>::of(&QWidget::update));
    }
    // A running timer isn't restarted, since frequent paintings for other reasons would keep
    // putting off the next step.
    if (!tick->isActive())
        tick->start(WaitingTick);
}

} // namespace

void NuvoStyle::drawControl_ProgressBar(const QStyleOptionProgressBar* option, QPainter* painter,
                                        const QWidget* widget) const
{
    if (!hasThemeClass(widget))
        return QProxyStyle::drawControl(CE_ProgressBar, option, painter, widget);

    // The parts get a copy with their own rectangle, while subElementRect() is still asked with
    // the full rectangle of the original option.
    QStyleOptionProgressBar part = *option;
    part.rect = subElementRect(SE_ProgressBarGroove, option, widget);
    proxy()->drawControl(CE_ProgressBarGroove, &part, painter, widget);

    part.rect = subElementRect(SE_ProgressBarContents, option, widget);
    proxy()->drawControl(CE_ProgressBarContents, &part, painter, widget);

    part.rect = subElementRect(SE_ProgressBarLabel, option, widget);
    proxy()->drawControl(CE_ProgressBarLabel, &part, painter, widget);
}

void NuvoStyle::drawControl_ProgressBarGroove(const QStyleOptionProgressBar* option, QPainter* painter,
                                              const QWidget* widget) const
{
    // A themed bar has no groove, because its contents cover the whole bar.
    if (!hasThemeClass(widget))
        QProxyStyle::drawControl(CE_ProgressBarGroove, option, painter, widget);
}

void NuvoStyle::drawControl_ProgressBarContents(const QStyleOptionProgressBar* option, QPainter* painter,
                                                const QWidget* widget) const
{
    if (!hasThemeClass(widget))
        return QProxyStyle::drawControl(CE_ProgressBarContents, option, painter, widget);

    const QString themeClass = getObjectThemeClassName(widget);
    drawBackGround(painter, option->rect, themeClass, option);
    const QRect chunk = chunkOf(option);
    // Ordered before the check for an empty chunk, so that the movement goes on even if nothing is
    // filled now. A hidden bar orders nothing and resumes with its next painting.
    if (isWaiting(option) && widget->isVisible())
        repaintSoon(const_cast<QWidget*>(widget));
    if (chunk.isEmpty())
        return;

    const int renderHints = getHintFromTheme(themeClass, QStringLiteral("RenderHints"), -1);
    const int radius = scaledHint(themeClass, QStringLiteral("borderRadius"));
    const int roundFlags = getHintFromTheme(themeClass, QStringLiteral("roundFlags"), 0);
    const WholePixels pixels(painter, chunk);
    // A program's colours for all widgets include that of buttons. A palette or style sheet for the bar alone
    // can also have one for the window. Some desktops' styles give each bar their standard palette.
    const QPalette& palette = widget->palette();
    const QColor own = palette.color(QPalette::Button);
    const bool isAlone = widget->isWindow() || widget->testAttribute(Qt::WA_StyleSheetTarget);
    // A bar that isn't a window has a parent, so this pointer isn't null.
    const QWidget* const around = isAlone ? widget : widget->parentWidget();
    const bool isForAll = own == around->palette().color(QPalette::Window) ||
                          own == QApplication::palette().color(QPalette::Button) ||
                          own == standardPalette().color(palette.currentColorGroup(), QPalette::Button);
    // A button colour that matches none of the three was chosen for this bar and wins over the
    // theme's.
    const QColor content = isForAll ? getColorFromTheme(themeClass, QStringLiteral("content"), own) : own;
    painter->setRenderHints(renderHints == -1 ? QPainter::Antialiasing : QPainter::RenderHints(renderHints));
    painter->fillPath(getBoundPath(pixels.rect(), pixels.radius(radius), roundFlags), content);
}
