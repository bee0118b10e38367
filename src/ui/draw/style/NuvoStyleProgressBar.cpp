#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"

#include <QPainter>
#include <QStyleOption>
#include <QWidget>

using namespace KDrawHelper;

namespace {

// The part of the bar that is done; an empty rectangle when nothing is.
QRect doneChunk(const QStyleOptionProgressBar* bar)
{
    const qint64 range = qint64(bar->maximum) - bar->minimum;
    const qint64 done = qint64(bar->progress) - bar->minimum;
    if (range <= 0 || done <= 0)
        return QRect();
    QRect chunk = bar->rect;
    int width = int(chunk.width() * qMin(done, range) / range);
    // A round chunk stays round.
    if (width > 0 && bar->orientation == Qt::Horizontal)
        width = qMin(chunk.width(), qMax(width, chunk.height()));
    chunk.setWidth(width);
    return chunk;
}

} // namespace

void NuvoStyle::drawControl_ProgressBar(const QStyleOptionProgressBar* option, QPainter* painter,
                                        const QWidget* widget) const
{
    if (!hasThemeClass(widget))
        return QProxyStyle::drawControl(CE_ProgressBar, option, painter, widget);

    QStyleOptionProgressBar part = *option;
    part.rect = subElementRect(SE_ProgressBarGroove, option, widget);
    proxy()->drawControl(CE_ProgressBarGroove, &part, painter, widget);

    part.rect = subElementRect(SE_ProgressBarContents, option, widget);
    if (option->orientation == Qt::Horizontal) {
        part.rect.setTop(option->rect.top());
        part.rect.setHeight(option->rect.height());
    } else {
        part.rect.setLeft(option->rect.left());
        part.rect.setWidth(option->rect.width());
    }
    proxy()->drawControl(CE_ProgressBarContents, &part, painter, widget);

    if (option->textVisible) {
        part.rect = subElementRect(SE_ProgressBarLabel, option, widget);
        // The text's colour changes where the chunk ends, which grows from the left always.
        part.direction = Qt::LeftToRight;
        part.invertedAppearance = false;
        proxy()->drawControl(CE_ProgressBarLabel, &part, painter, widget);
    }
}

void NuvoStyle::drawControl_ProgressBarGroove(const QStyleOptionProgressBar* option, QPainter* painter,
                                              const QWidget* widget) const
{
    // The contents of a themed bar are the whole bar.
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
    const QRect chunk = doneChunk(option);
    if (chunk.isEmpty())
        return;

    const int renderHints = getHintFromTheme(themeClass, QStringLiteral("RenderHints"), -1);
    const int radius = scaledHint(themeClass, QStringLiteral("borderRadius"));
    const int roundFlags = getHintFromTheme(themeClass, QStringLiteral("roundFlags"), 0);
    painter->save();
    painter->setRenderHints(renderHints == -1 ? QPainter::Antialiasing : QPainter::RenderHints(renderHints));
    painter->fillPath(getBoundPath(chunk, radius, roundFlags), widget->palette().color(QPalette::Button));
    painter->restore();
}
