/*
 * Draws Qt's simple control elements, such as tabs, headers, menu bar items, button labels and
 * item rows, with the theme's colours. StandardWidgets::drawControl casts the option for the
 * element and calls its draw function; true means that the element is done, false that the caller
 * has to draw it. Many functions change a copy of the option, its palette, rectangle or icon, and
 * let QProxyStyle::drawControl draw that copy. Composite elements come back in parts: Qt draws a
 * push button by asking the style for its label, and the flag set in the first pass is still there
 * in the second.
 */
#include "ui/draw/style/StandardWidgets.h"

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QApplication>
#include <QIconEngine>
#include <QListView>
#include <QPainter>
#include <QStyleOption>
#include <QStyledItemDelegate>
#include <QWidget>

#include <typeinfo>

using namespace KDrawHelper;
using namespace StandardFaces;

namespace {

// An icon that looks the same if its row is selected.
class UnselectedIcon : public QIconEngine
{
public:
    // The icon is kept by value. QIcon shares its data, so this is cheap and the original may be
    // destroyed.
    explicit UnselectedIcon(const QIcon& icon)
        : m_icon(icon)
    {}

    // Only Selected is replaced. A disabled icon still looks disabled, since the other modes pass
    // through unchanged.
    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override
    {
        m_icon.paint(painter, rect, Qt::AlignCenter, unselected(mode), state);
    }
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override
    {
        return m_icon.pixmap(size, unselected(mode), state);
    }
    // The size has to be asked for in the same mode as the picture, because an icon can have
    // different pixmaps for each mode.
    QSize actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state) override
    {
        return m_icon.actualSize(size, unselected(mode), state);
    }
    // QIcon calls this when a shared icon is about to be changed, and owns the result.
    QIconEngine* clone() const override { return new UnselectedIcon(m_icon); }

private:
    static QIcon::Mode unselected(QIcon::Mode mode) { return mode == QIcon::Selected ? QIcon::Normal : mode; }

    const QIcon m_icon;
};

// Returns the program's text colour if the program has set a readable background, and otherwise
// the theme's for this kind of button and state. A checked default button looks for its text
// colour with the prefix "default-selected-". If the theme has none, the palette's colour is used.
QColor buttonTextColor(const QStyleOption* option, const QWidget* widget)
{
    if (hasOwnGround(option, QPalette::Button))
        return labelPalette(option, QPalette::Button, widget).color(QPalette::ButtonText);
    const QString themeClass = QStringLiteral("QPushButton");
    const QString property =
        tryGetColorPropertyName(themeClass, QStringLiteral("text"), buttonPrefix(option), option);
    return getColorFromTheme(themeClass, property, option->palette.color(QPalette::ButtonText));
}

// Draws a tab. A line next to the page marks the selected one.
bool drawTab(const QStyleOptionTab* tab, QPainter* painter)
{
    const QString themeClass = QStringLiteral("QTabBar");
    QStyleOption face = *tab;
    // The focus is shown around the label by drawTabLabel, not by the face.
    face.state &= ~QStyle::State_HasFocus;
    if (!drawFace(painter, tab->rect, themeClass, &face, QPalette::Window))
        return false;
    // Both flags are compared at once, because testing with & alone would also accept an enabled
    // tab that the mouse isn't over. A selected tab keeps its own line even under the mouse.
    constexpr QStyle::State underMouse = QStyle::State_Enabled | QStyle::State_MouseOver;
    QColor line;
    if (tab->state & QStyle::State_Selected)
        line = color(themeClass, QStringLiteral("content"));
    else if ((tab->state & underMouse) == underMouse)
        line = color(themeClass, QStringLiteral("content-hover"));
    // The colour is invalid for a resting tab, and also if the theme doesn't define it.
    if (line.isValid())
        painter->fillRect(tabEdge(tab->rect, tab->shape, scaled(2)), line);
    return true;
}

bool drawHeaderSection(const QStyleOption* option, QPainter* painter, const QWidget* header)
{
    const QString themeClass = QStringLiteral("QHeaderView");
    if (!hasThemeClass(themeClass))
        return false;
    QStyleOption face = *option;
    // A section looks the same whether or not its cells are selected. Hovering and pressing still
    // count.
    face.state &= ~(QStyle::State_HasFocus | QStyle::State_Selected | QStyle::State_On);
    const QRect rect = option->rect;
    // At a small scale the line must not round down to nothing.
    const int thickness = qMax(1, scaled(1));
    const bool isHorizontal = option->state & QStyle::State_Horizontal;
    // Null for the empty area behind the sections, for which Qt passes a plain QStyleOption. The
    // choice of lines below depends on that.
    const auto* section = qstyleoption_cast<const QStyleOptionHeader*>(option);
    // The last section has no line, because the view's frame follows it.
    const bool isLast = header && rect.right() + 1 >= header->width();
    // A column's section gets a line below and, unless it is the last, one on the right. A row's
    // section gets one below and one towards the cells. The empty area gets a single line: below
    // in a horizontal header, towards the cells in a vertical one.
    QMargins lines;
    if (isHorizontal || section)
        lines.setBottom(thickness);
    if (!isHorizontal && option->direction == Qt::RightToLeft) // between the row numbers and the cells
        lines.setLeft(thickness);
    else if (!isHorizontal || (section && !isLast))
        lines.setRight(thickness);
    const QColor own = ownBackground(themeClass, &face, QPalette::Button);
    // The background is painted first, because the lines lie inside the same rectangle.
    painter->fillRect(rect, own.isValid() ? own : color(themeClass, QStringLiteral("background"), &face));
    drawLines(painter, rect, lines, color(themeClass, QStringLiteral("border")));
    return true;
}

bool drawMenuBarItem(const NuvoStyle* style, const QStyleOptionMenuItem* item, QPainter* painter,
                     const QWidget* menuBar)
{
    const QString themeClass = QStringLiteral("Item_Of_QMenuBar");
    if (!hasThemeClass(themeClass))
        return false;
    QStyleOption face = *item;
    // QMenuBar reports the item under the mouse or with an open menu as selected, while the theme
    // has colours for hovering. The one state is translated into the other.
    face.state.setFlag(QStyle::State_MouseOver, item->state & QStyle::State_Selected);
    face.state &= ~(QStyle::State_Selected | QStyle::State_HasFocus);
    // The bar's colour goes under the item, since the face may have round corners or a translucent
    // colour.
    painter->fillRect(item->rect, item->palette.window());
    drawFace(painter, item->rect, themeClass, &face, QPalette::Button);

    const bool enabled = item->state & QStyle::State_Enabled;
    int flags = Qt::AlignCenter | Qt::TextShowMnemonic | Qt::TextDontClip | Qt::TextSingleLine;
    // TextHideMnemonic removes the ampersand without underlining the letter. With neither flag,
    // the ampersand itself would be shown.
    if (!style->styleHint(QStyle::SH_UnderlineShortcut, item, menuBar))
        flags |= Qt::TextHideMnemonic;
    // An item with an icon shows the icon instead of its text, as in Qt.
    if (item->icon.isNull())
        style->drawItemText(painter, item->rect, flags, item->palette, enabled, item->text,
                            QPalette::ButtonText);
    else
        item->icon.paint(painter, item->rect, Qt::AlignCenter, enabled ? QIcon::Normal : QIcon::Disabled);
    return true;
}

// Draws the label of a tab without the platform's frame around focused text.
bool drawTabLabel(const NuvoStyle* style, const QStyleOptionTab* tab, QPainter* painter,
                  const QWidget* tabBar)
{
    // Without focus there is no frame to avoid, so Qt's drawing will do.
    if (!(tab->state & QStyle::State_HasFocus))
        return false;
    QStyleOptionTab label = *tab;
    label.state &= ~QStyle::State_Selected; // the selected tab is as light as the window
    const int margin = scaled(3);
    // The result says whether the theme has a colour for the ring, not whether one was drawn.
    // After a mouse click there is no ring, yet the label is still drawn below without the
    // platform's frame.
    if (!drawFocusRing(painter, tab->rect.adjusted(margin, margin, -margin, -margin), &label))
        return false;
    // This starts again from the tab's state, so that the text of a selected tab is still drawn as
    // such.
    label.state = tab->state & ~QStyle::State_HasFocus;
    style->QProxyStyle::drawControl(QStyle::CE_TabBarTabLabel, &label, painter, tabBar);
    return true;
}

// Draws a grip in the centre of the bar.
bool drawSplitter(const QStyleOption* option, QPainter* painter)
{
    const QColor grip = color(QStringLiteral("QSplitterHandle"), QStringLiteral("content"), option);
    if (!grip.isValid())
        return false;
    // The shape decides, not the state: a bar 6 wide and 300 high gets a grip of 2 by 24 before
    // scaling. A square one gets the wide grip.
    const bool isUpright = option->rect.height() > option->rect.width();
    const QSize size = isUpright ? QSize(scaled(2), scaled(24)) : QSize(scaled(24), scaled(2));
    fillBar(painter, kuiopt::calcCenterRect(option->rect, size), grip);
    return true;
}

// Returns the icon as a single picture in one colour. The widget must not be null, as its window
// is used to get a pixmap of the right resolution.
QIcon tinted(const QIcon& icon, const QSize& size, const QColor& color, const QWidget* widget)
{
    QPixmap pixmap = icon.pixmap(widget->window()->windowHandle(), size);
    QPainter painter(&pixmap);
    // SourceIn keeps the opacity of each pixel and replaces its colour, so the shape and its
    // smooth edges remain.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(pixmap.rect(), color);
    return QIcon(pixmap);
}

// Returns a calendar's arrow for the bar with the month. The bar has the colour of a selection, which is only
// strong in the active window, unless the program has chosen other colours.
QIcon calendarArrow(const QStyleOptionToolButton* button, const QWidget* widget)
{
    const QIcon white = bindIconStyleColor(button->icon, QStringLiteral("NuvoButton_White_IconColor"));
    // The palette's group tells whether the window is active, and both palettes have to be
    // compared in the same group.
    const QPalette::ColorGroup group = button->palette.currentColorGroup();
    const QPalette usual = QApplication::palette(widget);
    for (const QPalette::ColorRole role : {QPalette::ButtonText, QPalette::HighlightedText}) {
        const QColor text = button->palette.color(role);
        // A colour that differs from the application's usual one was chosen by the program. Equal
        // cache keys mean that binding the white colour has left the icon as it was; such an icon
        // isn't tinted.
        if (text != usual.color(group, role) && white.cacheKey() != button->icon.cacheKey())
            return tinted(button->icon, button->iconSize, text, widget);
    }
    // In an inactive window the bar is pale, so a white arrow would be hard to see.
    return group == QPalette::Active ? white : button->icon;
}

bool drawToolButtonLabel(const NuvoStyle* style, const QStyleOptionToolButton* button, QPainter* painter,
                         const QWidget* widget)
{
    const int room = StandardWidgets::menuArrowRoom(button, widget);
    // This class is private to Qt, so only its name can be tested.
    const bool isCalendarArrow = widget && widget->inherits("QPrevNextCalButton");
    if (!hasThemeClass(QStringLiteral("QToolButton")))
        return false;
    QStyleOptionToolButton label = *button;
    // Fades the text of a disabled button where the program has given only one colour for all
    // states.
    label.palette = labelPalette(button, QPalette::Button, widget);
    if (isCalendarArrow)
        label.icon = calendarArrow(button, widget);
    // The room for the menu's arrow is taken from the right and then mirrored. With a button over
    // 0 to 99 and a room of 16, the label gets 0 to 83, or 16 to 99 from right to left.
    label.rect = QStyle::visualRect(button->direction, button->rect, button->rect.adjusted(0, 0, -room, 0));
    style->QProxyStyle::drawControl(QStyle::CE_ToolButtonLabel, &label, painter, widget);
    return true;
}

// The option is taken by value, so that its rectangle can be changed without touching the
// caller's.
bool drawToolBoxLabel(const NuvoStyle* style, QStyleOptionToolBox tab, QPainter* painter,
                      const QWidget* widget)
{
    if (!hasThemeClass(QStringLiteral("QPushButton")))
        return false;
    tab.rect.adjust(scaled(4), 0, -scaled(4), 0);
    style->QProxyStyle::drawControl(QStyle::CE_ToolBoxTabLabel, &tab, painter, widget);
    return true;
}

// Draws the text beside a bar. The platform's changes its colour on the bar. If a program has a style sheet,
// Qt draws the parts of a bar one by one.
bool drawProgressText(const NuvoStyle* style, const QStyleOptionProgressBar* bar, QPainter* painter,
                      const QWidget* widget)
{
    // The cast in drawControl may have given null, so the option is tested here.
    if (!bar || !hasThemeClass(widget))
        return false;
    // Hidden text still returns true, or the caller would draw it. Text that is too long ends in
    // an ellipsis. The call goes through proxy(), so a style wrapped around this one can still
    // change how text is drawn.
    if (bar->textVisible && !bar->rect.isEmpty())
        style->proxy()->drawItemText(
            painter, bar->rect, Qt::AlignVCenter | Qt::AlignRight | Qt::TextSingleLine, bar->palette,
            bar->state & QStyle::State_Enabled,
            bar->fontMetrics.elidedText(bar->text, Qt::ElideRight, bar->rect.width()), QPalette::Text);
    return true;
}

void drawChoice(const NuvoStyle* style, QStyle::ControlElement element, QStyleOptionButton choice,
                QPainter* painter, const QWidget* widget)
{
    // The margin depends on the full width, so it is calculated before the rectangle shrinks.
    const int margin = StandardWidgets::choiceMargin(style, widget, choice.rect.width());
    // The left edge moves by what is left of the margin after the cut. With a margin of 4 and a
    // cut of 1 it moves by 3, while the right edge moves by 4.
    choice.rect.adjust(margin - StandardWidgets::cutChoiceMargin(widget, margin), 0, -margin, 0);
    style->QProxyStyle::drawControl(element, &choice, painter, widget);
}

// Returns whether a program's delegate has left out the item's text to draw it itself. It uses the palette's
// colour for selected text, which needs the palette's background.
bool isTextOfDelegate(const QStyleOptionViewItem& item)
{
    // Null if the view isn't a QListView. The delegate is then null as well, and the model's data
    // decides.
    const auto* const list = qobject_cast<const QListView*>(item.widget);
    // A widget in the row shows the text itself.
    if (!item.text.isEmpty() || (list && list->indexWidget(item.index)))
        return false;
    // The items of a list may have only texts that the delegate knows. Tables have empty cells.
    const QAbstractItemDelegate* const delegate = list ? list->itemDelegate(item.index) : nullptr;
    // The exact type is compared, because a subclass of QStyledItemDelegate may paint its own text
    // and must count as the program's. An item without a valid index has no data to compare and
    // counts too.
    if (!item.index.isValid() || (delegate && typeid(*delegate) != typeid(QStyledItemDelegate)))
        return true;
    // The item's text is empty here. If the model has "Total" for it, the delegate must have
    // cleared it; if the model has nothing or an empty text, the cell is just empty.
    const QVariant shown = item.index.data();
    return shown.isValid() && shown != QVariant(QString());
}

// Draws an item in the colours and at the height that its row has.
bool drawItem(const NuvoStyle* style, const QStyleOptionViewItem* item, QPainter* painter,
              const QWidget* widget)
{
    // If the delegate draws the text, the row keeps the palette's strong colour, which the
    // delegate's text colour is meant for.
    const bool isSelected = item->state & QStyle::State_Selected && !isTextOfDelegate(*item);
    const bool isBesideIcon = item->decorationPosition == QStyleOptionViewItem::Left ||
                              item->decorationPosition == QStyleOptionViewItem::Right;
    // Without a vertical flag, Qt puts the text beside an icon at the top of the row.
    const bool isAtTop = isBesideIcon && !(item->displayAlignment & Qt::AlignVertical_Mask);
    if (!isSelected && !isAtTop)
        return false;
    QStyleOptionViewItem row = *item;
    if (isAtTop) // the program has only chosen the side
        row.displayAlignment |= Qt::AlignVCenter;
    if (isSelected) {
        // rowPalette returns the same palette if the program has its own selection colours. The
        // comparison below then leaves the icon alone too, as its selected form suits the strong
        // colour.
        row.palette = rowPalette(item->palette);
        // An icon for selected rows is made for a strong colour.
        if (row.palette != item->palette && item->state & QStyle::State_Enabled)
            row.icon = QIcon(new UnselectedIcon(item->icon));
    }
    style->QProxyStyle::drawControl(QStyle::CE_ItemViewItem, &row, painter, widget);
    return true;
}

// Draws the text and icon of a button in the colours for its background.
bool drawButtonLabel(const NuvoStyle* style, QStyle::ControlElement element, const QStyleOptionButton* button,
                     QPainter* painter, const QWidget* widget)
{
    if (!hasThemeClass(QStringLiteral("QPushButton")))
        return false;
    QStyleOptionButton label = *button;
    if (element == QStyle::CE_CheckBoxLabel) { // in line with a radio button's text
        label.rect.translate(button->direction == Qt::RightToLeft ? -1 : 1, 0);
    } else {
        const QColor textColor = buttonTextColor(button, widget);
        // Without a group this sets the colour for all groups, so the label gets it whichever
        // group Qt reads. The state is already part of the colour.
        label.palette.setColor(QPalette::ButtonText, textColor);
        // White text stands on a strong colour, where a dark icon would be lost. The icon follows
        // the text's colour only in this case.
        if (textColor == QColor(Qt::white))
            label.icon = bindIconStyleColor(button->icon, QStringLiteral("NuvoButton_White_IconColor"));
    }
    // From right to left, Qt would draw a text beside an icon at the button's edge.
    const Qt::LayoutDirection direction = painter->layoutDirection();
    if (element == QStyle::CE_PushButtonLabel && direction == Qt::RightToLeft && !label.icon.isNull())
        painter->setLayoutDirection(Qt::LayoutDirectionAuto);
    style->QProxyStyle::drawControl(element, &label, painter, widget);
    // The painter belongs to the caller, so its direction has to be put back.
    painter->setLayoutDirection(direction);
    return true;
}

} // namespace

bool StandardWidgets::drawControl(const NuvoStyle* style, QStyle::ControlElement element,
                                  const QStyleOption* option, QPainter* painter, const QWidget* widget)
{
    switch (element) {
    case QStyle::CE_TabBarTabShape: {
        const auto* tab = qstyleoption_cast<const QStyleOptionTab*>(option);
        return tab && drawTab(tab, painter);
    }
    case QStyle::CE_TabBarTabLabel: {
        const auto* tab = qstyleoption_cast<const QStyleOptionTab*>(option);
        return tab && drawTabLabel(style, tab, painter, widget);
    }
    case QStyle::CE_ProgressBarLabel:
        return drawProgressText(style, qstyleoption_cast<const QStyleOptionProgressBar*>(option), painter,
                                widget);
    case QStyle::CE_Splitter:
        return option && drawSplitter(option, painter);
    case QStyle::CE_HeaderSection:
    case QStyle::CE_HeaderEmptyArea:
        return option && drawHeaderSection(option, painter, widget);
    case QStyle::CE_MenuBarItem: {
        const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        return item && drawMenuBarItem(style, item, painter, widget);
    }
    case QStyle::CE_MenuBarEmptyArea:
        // The empty area is tested for the same class as the items, so that the whole bar is drawn
        // either by the theme or by the platform.
        if (!option || !hasThemeClass(QStringLiteral("Item_Of_QMenuBar")))
            return false;
        painter->fillRect(option->rect, option->palette.window());
        return true;
    case QStyle::CE_ToolButtonLabel: {
        const auto* button = qstyleoption_cast<const QStyleOptionToolButton*>(option);
        return button && drawToolButtonLabel(style, button, painter, widget);
    }
    case QStyle::CE_ToolBoxTabLabel: {
        const auto* tab = qstyleoption_cast<const QStyleOptionToolBox*>(option);
        return tab && drawToolBoxLabel(style, *tab, painter, widget);
    }
    case QStyle::CE_ToolBoxTabShape:
        return option &&
               drawFace(painter, option->rect, QStringLiteral("QPushButton"), option, QPalette::Button);
    case QStyle::CE_CheckBox:
    case QStyle::CE_RadioButton:
        // Only the margins change here. Qt then asks the style for the indicator and the label
        // separately.
        if (const auto* const choice = qstyleoption_cast<const QStyleOptionButton*>(option))
            drawChoice(style, element, *choice, painter, widget);
        return true;
    case QStyle::CE_ItemViewItem: {
        const auto* const item = qstyleoption_cast<const QStyleOptionViewItem*>(option);
        return item && drawItem(style, item, painter, widget);
    }
    case QStyle::CE_MenuScroller: {
        // The list of a combo box scrolls under its arrows.
        const QColor background = color(QStringLiteral("NuvoComboBox_Popup"), QStringLiteral("background"));
        // The list of a combo box passes no widget to its scroller, while a QMenu passes itself.
        // This leaves the scrollers of menus to the caller.
        if (!option || widget || !background.isValid())
            return false;
        painter->fillRect(option->rect, background);
        drawMark(painter, option->state & QStyle::State_DownArrow ? StyleMark::DownArrow : StyleMark::UpArrow,
                 option->rect, arrowColor(true));
        return true;
    }
    case QStyle::CE_ComboBoxLabel: {
        const auto* const box = qstyleoption_cast<const QStyleOptionComboBox*>(option);
        if (!box)
            return false;
        QStyleOptionComboBox label = *box;
        // Only the disabled text can change here; the other colours of the palette stay as they
        // are.
        label.palette = labelPalette(box, QPalette::Button, widget);
        style->QProxyStyle::drawControl(element, &label, painter, widget);
        return true;
    }
    case QStyle::CE_PushButton: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        if (!button)
            return false;
        QStyleOptionButton themed = *button;
        // Qt copies the features into the option for the label. hasTextOfSheet in
        // StandardFaces.cpp reads the flag: without it, a button under a style sheet counts as
        // having its text drawn in the palette's colour.
        themed.features |= HasThemesLabel;
        style->QProxyStyle::drawControl(element, &themed, painter, widget);
        return true;
    }
    case QStyle::CE_CheckBoxLabel:
    case QStyle::CE_PushButtonLabel: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        return button && drawButtonLabel(style, element, button, painter, widget);
    }
    default:
        return false;
    }
}
