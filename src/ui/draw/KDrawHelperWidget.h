#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperProperty.h"

#include <QMargins>

class NuvoShadowBorder;
class QLayout;
class QMenu;
class QObject;
class QStyleOptionViewItem;
class QWidget;

// Functions that apply theme values to Qt's own objects.
namespace KDrawHelper {

// Sets the colours of a label or push button, and a label's font, from its theme class. Leaves other widgets
// unchanged.
CORVANE_EXPORT void setWidgetPaletteFromTheme(QWidget* widget);

// Sets the layout's margins and spacing from the theme class, or to 0 if the theme has none.
CORVANE_EXPORT void setLayoutFromTheme(QLayout* layout, const QString& themeClass);
CORVANE_EXPORT void resetLayout(QLayout* layout);

// Returns the margins for a layout that changes between a row and a column.
CORVANE_EXPORT QMargins rotateMargins90(const QMargins& margins);

// Returns the menu's shadow window. Creates it if necessary. Owned by the menu. If `layered` is set, the
// window is translucent outside its outline.
CORVANE_EXPORT NuvoShadowBorder* setMenuWidgetShadow(QWidget* widget, int radius, bool layered);
// Returns the tool tip's shadow window, like setMenuWidgetShadow().
CORVANE_EXPORT NuvoShadowBorder* setTipsWidgetShadow(QWidget* widget, int radius, bool layered);
// Returns the menu's shadow window in the look of its theme class, like setMenuWidgetShadow().
CORVANE_EXPORT NuvoShadowBorder* attachMenuShadowBorder(QMenu* menu, bool layered);

// Registers the object's area as a clean surface, on which widgets look plainer. If surfaceName is empty,
// uses the object's class name.
CORVANE_EXPORT bool regCleanSurface(const QObject* object, const QString& surfaceName = QString());

// Returns the state in which an item of a view is drawn.
CORVANE_EXPORT State itemViewDrawState(const QStyleOptionViewItem& option);

} // namespace KDrawHelper
