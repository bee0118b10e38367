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

// Brings theme values to plain Qt objects.
namespace KDrawHelper {

// Colours, and a label's font, by the widget's theme class. For labels and push buttons; others stay as they
// are.
CORVANE_EXPORT void setWidgetPaletteFromTheme(QWidget* widget);

// Margins and spacing of the class, 0 where the theme has none.
CORVANE_EXPORT void setLayoutFromTheme(QLayout* layout, const QString& themeClass);
CORVANE_EXPORT void resetLayout(QLayout* layout);

// For a layout that changes between a row and a column.
CORVANE_EXPORT QMargins rotateMargins90(const QMargins& margins);

// The shadow window of a menu or a tool tip, which owns it; the one that it has already, where it has one.
// The last form takes the look from the menu's theme class. A layered window is translucent outside its
// outline.
CORVANE_EXPORT NuvoShadowBorder* setMenuWidgetShadow(QWidget* widget, int radius, bool layered);
CORVANE_EXPORT NuvoShadowBorder* setTipsWidgetShadow(QWidget* widget, int radius, bool layered);
CORVANE_EXPORT NuvoShadowBorder* attachMenuShadowBorder(QMenu* menu, bool layered);

// Tells the skin that the object's area is a clean surface, on which widgets look plainer. Without a name it
// is the object's class name.
CORVANE_EXPORT bool regCleanSurface(const QObject* object, const QString& surfaceName = QString());

// The state in which an item of a view is drawn.
CORVANE_EXPORT State itemViewDrawState(const QStyleOptionViewItem& option);

} // namespace KDrawHelper
