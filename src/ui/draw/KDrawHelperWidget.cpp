/*
 * Carries values of the current theme over to Qt widgets and layouts, attaches shadow windows to
 * popups, and works out the state in which a view's item is drawn. Theme values are looked up by a
 * theme class, which is either passed in or found from the widget itself. The values are copied
 * when a function is called, so callers have to call again after a change of skin. A shadow isn't
 * recorded anywhere except as a direct child of its widget, and the functions that create one look
 * for that child first.
 */
#include "ui/draw/KDrawHelperWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QGraphicsDropShadowEffect>
#include <QLabel>
#include <QLayout>
#include <QMenu>
#include <QPushButton>

namespace {

// A colour that the theme doesn't have arrives here as an invalid QColor, and the palette then
// keeps its present one. setColor() without a colour group sets the active, inactive and disabled
// groups alike, which is why the push button branch of setWidgetPaletteFromTheme() has to restore
// the disabled group afterwards.
void setPaletteColors(QWidget* widget, const QString& themeClass, QPalette::ColorRole background,
                      QPalette::ColorRole text)
{
    QPalette palette = widget->palette();
    const QColor backgroundColor = KDrawHelper::getColorFromTheme(themeClass, "background", QColor());
    const QColor textColor = KDrawHelper::getColorFromTheme(themeClass, "text", QColor());
    if (backgroundColor.isValid())
        palette.setColor(background, backgroundColor);
    if (textColor.isValid())
        palette.setColor(text, textColor);
    widget->setPalette(palette);
}

constexpr int ShadowThickness = 10;

// Searches direct children only, otherwise the shadow of a nested widget could be taken for this
// widget's own. The widget must not be null.
NuvoShadowBorder* shadowOf(const QWidget* widget)
{
    return widget->findChild<NuvoShadowBorder*>(QString(), Qt::FindDirectChildrenOnly);
}

// Can only switch layering on. With false, the shadow keeps the settings that its constructor gave
// it.
void setLayered(NuvoShadowBorder* shadow, bool layered)
{
    if (!layered)
        return;
    shadow->setPaintingMethod(NuvoShadowBorder::ThemeShadowBorder);
    shadow->setRetainZOrderToParent(true);
}

NuvoShadowBorder* setShadow(QWidget* widget, int radius, bool layered, NuvoShadowBorder::DropShadowType type)
{
    if (!widget)
        return nullptr;
    // An existing shadow is returned as it is. The radius, layering and type of a later call have
    // no effect on it.
    if (NuvoShadowBorder* shadow = shadowOf(widget))
        return shadow;
    auto* shadow = new NuvoShadowBorder(widget, widget, false, ShadowThickness);
    setLayered(shadow, layered);
    shadow->setFundamentalStyle(type);
    shadow->setRadius(radius);
    return shadow;
}

} // namespace

namespace KDrawHelper {

void setWidgetPaletteFromTheme(QWidget* widget)
{
    const QString themeClass = getObjectThemeClassName(widget);
    if (!hasThemeClass(themeClass))
        return;
    if (qobject_cast<QLabel*>(widget)) {
        setPaletteColors(widget, themeClass, QPalette::Window, QPalette::WindowText);
        widget->setFont(getFontFromTheme(themeClass, "text", widget->font()));
    } else if (qobject_cast<QPushButton*>(widget)) {
        setPaletteColors(widget, themeClass, QPalette::Button, QPalette::ButtonText);
        // A disabled button has the skin's colours, so that it can be told from the others.
        QPalette palette = widget->palette();
        // Taken from the application and not from the widget, whose own disabled colours were
        // overwritten just above.
        const QPalette skins = QApplication::palette(widget);
        for (const QPalette::ColorRole role : {QPalette::Button, QPalette::ButtonText})
            palette.setBrush(QPalette::Disabled, role, skins.brush(QPalette::Disabled, role));
        widget->setPalette(palette);
    }
}

void setLayoutFromTheme(QLayout* layout, const QString& themeClass)
{
    if (!layout)
        return;
    layout->setContentsMargins(getMarginsFromTheme(themeClass, QMargins()));
    layout->setSpacing(scaledHint(themeClass, "spacing"));
}

void resetLayout(QLayout* layout)
{
    if (!layout)
        return;
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
}

// Swaps left with top and right with bottom, so that a margin along the row is then along the
// column. For example, left 1, top 2, right 3, bottom 4 become left 2, top 1, right 4, bottom 3. A
// second call restores the original.
QMargins rotateMargins90(const QMargins& margins)
{
    return QMargins(margins.top(), margins.left(), margins.bottom(), margins.right());
}

NuvoShadowBorder* setMenuWidgetShadow(QWidget* widget, int radius, bool layered)
{
    return setShadow(widget, radius, layered, NuvoShadowBorder::PopupShadow);
}

NuvoShadowBorder* setTipsWidgetShadow(QWidget* widget, int radius, bool layered)
{
    return setShadow(widget, radius, layered, NuvoShadowBorder::ToolTipShadow);
}

NuvoShadowBorder* attachMenuShadowBorder(QMenu* menu, bool layered)
{
    if (!menu)
        return nullptr;
    if (NuvoShadowBorder* shadow = shadowOf(menu))
        return shadow;
    // The menu's own drop shadow would otherwise be painted in addition to the shadow window. It
    // is disabled and not removed, so the menu keeps the effect object.
    if (auto* effect = qobject_cast<QGraphicsDropShadowEffect*>(menu->graphicsEffect()))
        effect->setEnabled(false);
    auto* shadow = new NuvoShadowBorder(menu, menu, true, ShadowThickness);
    shadow->setBorderThemeClass(findObjectThemeClassName(menu));
    shadow->setNeedShadowGrabToHostCorner(false);
    setLayered(shadow, layered);
    shadow->setFundamentalStyle(NuvoShadowBorder::PopupShadow);
    return shadow;
}

bool regCleanSurface(const QObject* object, const QString& surfaceName)
{
    NuvoSkin* skin = currentSkin();
    if (!skin || !object)
        return false;
    skin->regCleanSurfaceArea(object,
                              surfaceName.isEmpty() ? object->metaObject()->className() : surfaceName);
    return true;
}

// The order of the checks is the priority. In a view with selection, an item that is selected and
// under the mouse gets StateHover. With NoSelection, or if option.widget isn't an item view, the
// mouse is ignored and the same item gets StateSelected, or StateFocus if it also has the focus.
State itemViewDrawState(const QStyleOptionViewItem& option)
{
    const auto* view = qobject_cast<const QAbstractItemView*>(option.widget);
    const bool selectable = view && view->selectionMode() != QAbstractItemView::NoSelection;
    if (!(option.state & QStyle::State_Enabled))
        return StateDisable;
    if (option.state & QStyle::State_Sunken)
        return StateDown;
    if (selectable && option.state & QStyle::State_MouseOver)
        return StateHover;
    if (option.state & QStyle::State_HasFocus)
        return StateFocus;
    return option.state & QStyle::State_Selected ? StateSelected : StateNormal;
}

} // namespace KDrawHelper
