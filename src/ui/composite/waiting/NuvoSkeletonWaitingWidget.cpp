/*
 * Supplies the outline of a waiting widget: by name from the shared manager, or a generic page
 * layout computed here if there is no name.
 */
#include "ui/composite/waiting/NuvoSkeletonWaitingWidget.h"

#include "ui/composite/waiting/NuvoLumioWaitingPathMgr.h"
#include "ui/draw/DesignPixels.h"

namespace {

// Returns an outline with a heading, a row of cells and as many lines as fit.
QPainterPath usualOutline(const QSize& size)
{
    const double radius = Scaling::dpiScaled(2);
    QPainterPath path;
    const auto add = [&](int x, int y, int width, int height) {
        // Skips shapes for which a narrow widget leaves no width.
        if (width > 0)
            path.addRoundedRect(QRectF(x, y, width, height), radius, radius);
    };
    const int left = scaled(11);
    const int right = size.width() - scaled(12);
    int y = scaled(11);
    add(left, y, right - left, scaled(30));
    y += scaled(30) + scaled(12);

    const int cell = scaled(149);
    int x = left;
    // At a scale of 1 and a width of 600, right is 588, so cells start at 11, 202 and 393. The
    // rest, from 584, is a piece 4 wide.
    for (; x + cell < right; x += cell + scaled(42))
        add(x, y, cell, scaled(14));
    add(x, y, right - x, scaled(14));
    y += scaled(14) + scaled(12);

    for (; y < size.height(); y += scaled(48) + scaled(8))
        add(left, y, right - left, scaled(48));
    return path;
}

} // namespace

NuvoSkeletonWaitingWidget::NuvoSkeletonWaitingWidget(QWidget* parent, const QString& name)
    : NuvoSkeletonWaitingWidgetBase(parent, name)
{}

NuvoSkeletonWaitingWidget::~NuvoSkeletonWaitingWidget() = default;

void NuvoSkeletonWaitingWidget::setupSkeletonShape()
{
    if (name().isEmpty())
        setOutline(usualOutline(size()));
    else if (auto* const manager = NuvoLumioWaitingPathMgr::instance())
        setOutline(manager->getWaitingWidgetPath(name(), rect(), this));
}

#include "moc_NuvoSkeletonWaitingWidget.cpp"
