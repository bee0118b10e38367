#include "ui/draw/NuvoStyle_ListWidgetDrawer.h"

#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/NuvoStyle.h"

#include <QPainter>
#include <QStyleOption>
#include <QWidget>

namespace {

constexpr char hintProperty[] = "listWidgetStyleHint";

int scaledHint(const QString& name)
{
    return int(NuvoStyle::dpiScaled(KDrawHelper::getHintFromTheme("NuvoListWidget", name, 0)));
}

} // namespace

bool NuvoStyle_ListWidgetDrawer::addStyleHint(QWidget* list)
{
    if (list)
        list->setProperty(hintProperty, true);
    return list;
}

bool NuvoStyle_ListWidgetDrawer::checkStyleHint(const QWidget* list)
{
    // A list that was never marked has an invalid property value, which converts to false.
    return list && list->property(hintProperty).toBool();
}

void NuvoStyle_ListWidgetDrawer::drawPrimitive(const NuvoStyle*, QStyle::PrimitiveElement element,
                                               const QStyleOption* option, QPainter* painter, const QWidget*)
{
    if (element != QStyle::PE_Frame || !option || !painter)
        return;
    // The invalid default means that a theme without this colour leaves the frame unpainted.
    const QColor background = KDrawHelper::getColorFromTheme("NuvoListWidget", "frameBackground", QColor());
    if (!background.isValid())
        return;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->fillPath(KDrawHelper::getBoundPath(option->rect, scaledHint("radius"), KDrawHelper::allCorners),
                      background);
    painter->restore();
}

int NuvoStyle_ListWidgetDrawer::pixelMetric(const NuvoStyle*, QStyle::PixelMetric metric, const QStyleOption*,
                                            const QWidget*)
{
    return metric == QStyle::PM_DefaultFrameWidth ? scaledHint("defaultFrameWidth") : 0;
}
