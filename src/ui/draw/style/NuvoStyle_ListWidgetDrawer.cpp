#include "ui/draw/style/NuvoStyle_ListWidgetDrawer.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QPainter>
#include <QStyleOption>
#include <QWidget>

namespace {

constexpr char HintProperty[] = "listWidgetStyleHint";
constexpr char ListClass[] = "NuvoListWidget";

} // namespace

bool NuvoStyle_ListWidgetDrawer::addStyleHint(QWidget* list)
{
    if (list)
        list->setProperty(HintProperty, true);
    return list;
}

bool NuvoStyle_ListWidgetDrawer::checkStyleHint(const QWidget* list)
{
    return list && list->property(HintProperty).toBool();
}

void NuvoStyle_ListWidgetDrawer::drawPrimitive(const NuvoStyle*, QStyle::PrimitiveElement element,
                                               const QStyleOption* option, QPainter* painter, const QWidget*)
{
    if (element != QStyle::PE_Frame || !option || !painter)
        return;
    // The invalid default marks a theme without this colour, and then no frame is painted at all.
    const QColor background = KDrawHelper::getColorFromTheme(ListClass, "frameBackground", QColor());
    if (!background.isValid())
        return;
    // Saving the painter keeps antialiasing from leaking into whatever is drawn next.
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->fillPath(
        KDrawHelper::getBoundPath(option->rect, scaledHint(ListClass, "radius"), KDrawHelper::AllCorners),
        background);
    painter->restore();
}

int NuvoStyle_ListWidgetDrawer::pixelMetric(const NuvoStyle*, QStyle::PixelMetric metric, const QStyleOption*,
                                            const QWidget*)
{
    return metric == QStyle::PM_DefaultFrameWidth ? scaledHint(ListClass, "defaultFrameWidth") : 0;
}
