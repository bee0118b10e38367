/*
 * Gives a window round corners in two parts that must fit together: a mask that cuts the window's
 * shape, and a line painted along its edge. fit() sets the mask and the widget's size and
 * visibility, and paintEvent() draws the line with the same corner radius.
 */
#include "web/containers/PageOutline.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/WindowShape.h"

#include <QPainter>

static int cornerRadius()
{
    return scaledHint("NuvoDialog", "borderRadius");
}

PageOutline::PageOutline(QWidget* window)
    : QWidget(window)
{
    // This widget covers the whole window, so without this it would take the clicks meant for the
    // page below.
    setAttribute(Qt::WA_TransparentForMouseEvents);
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, qOverload<>(&QWidget::update));
}

void PageOutline::fit(bool isWanted)
{
    QWidget* const window = parentWidget();
    const bool isShown = isWanted && window->isWindow() &&
                         !(window->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen));
    if (isShown)
        window->setMask(roundedRegion(window->rect(), cornerRadius()));
    else
        window->clearMask();
    setGeometry(window->rect());
    setVisible(isShown);
    // Pages added to the window later would otherwise cover the line.
    raise();
}

void PageOutline::paintEvent(QPaintEvent*)
{
    // A pen paints half its width on each side of the path. With a line of 1 and a corner radius
    // of 8, the path moves inwards by 0.5 and gets the radius 7.5, so the line's outer edge keeps
    // the radius 8 of the mask.
    const double line = scaled(1);
    const double radius = cornerRadius() - line / 2;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(KDrawHelper::getColorFromTheme("CommonThemePalette", "border", "#888888"), line));
    painter.drawRoundedRect(QRectF(rect()).adjusted(line / 2, line / 2, -line / 2, -line / 2), radius,
                            radius);
}
