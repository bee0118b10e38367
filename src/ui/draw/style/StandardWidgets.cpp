/*
 * Paints the primitive elements of Qt's stock widgets in the theme's colours and looks up theme
 * icons for Qt's standard pixmaps. drawPrimitive() switches on the element and passes the option
 * to a helper in the anonymous namespace, whose result tells the caller whether the element is
 * finished. Helpers that need a different state or palette change a local copy, so the caller's
 * option stays as it was. Some elements are painted in layers, such as a button's face before its
 * focus ring, and a failed first layer ends the drawing there. A selected tree row is put together
 * from two elements, whose outlines are left open where they meet.
 */
#include "ui/draw/style/StandardWidgets.h"

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QCheckBox>
#include <QGroupBox>
#include <QGuiApplication>
#include <QPainter>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QStyleOption>
#include <QTableView>
#include <QTextEdit>
#include <QToolButton>
#include <QTreeView>

using namespace KDrawHelper;
using namespace StandardFaces;

namespace {

// The prefix from buttonPrefix() selects the variant of the theme's colours. drawMenuArrow() asks
// for the same prefix, so that the arrow fits the face painted here.
bool drawButton(QPainter* painter, const QStyleOption* option)
{
    return drawFace(painter, option->rect, QStringLiteral("QPushButton"), option, QPalette::Button,
                    buttonPrefix(option));
}

// Draws a button whose background is only visible while it is used.
bool drawFlatButton(QPainter* painter, const QStyleOption* option)
{
    // The copy has just the base part of the option, so fields of a button's option, such as its
    // features, don't reach drawFace().
    QStyleOption face = *option;
    // This sets the flag for a checked button and also clears it for an unchecked one. A
    // State_Selected that came in with the option therefore has no effect unless State_On is set
    // too.
    face.state.setFlag(QStyle::State_Selected, option->state & QStyle::State_On);
    return drawFace(painter, option->rect, QStringLiteral("QToolButton"), &face, QPalette::Button);
}

// Draws the indicator of a check box, or a disc for a radio button. It is filled if checked.
bool drawIndicator(QPainter* painter, const QStyleOption* option, const QString& themeClass)
{
    QStyleOption face = *option;
    // A partially checked box has State_NoChange instead of State_On. It gets the same filled face
    // as a checked one and differs in its mark.
    const bool isOn = option->state & (QStyle::State_On | QStyle::State_NoChange);
    const QString prefix = isOn ? QStringLiteral("selected-") : QString();
    // The filled look comes from the prefix alone. Without this line, a selected or focused state
    // of the option could also change the colours of the face and the mark.
    face.state &= ~(QStyle::State_Selected | QStyle::State_HasFocus);
    const bool isRound = themeClass == QLatin1String("QRadioButton");
    // Half the width as corner radius turns a square into a circle: an indicator 16 pixels wide
    // gets a radius of 8.
    if (!drawFace(painter, option->rect, themeClass, &face, QPalette::NoRole, prefix,
                  isRound ? option->rect.width() / 2 : -1))
        return false;
    // An unchecked indicator is complete with its face, so this counts as drawn.
    if (!isOn)
        return true;
    const QColor markColor = color(themeClass, QStringLiteral("mark"), &face);
    if (isRound) {
        const QRectF disc = option->rect;
        // At a width of 16, the inset is 5.12 on each side, which leaves a disc 5.76 wide. QRectF
        // keeps these fractions, whereas whole pixels could put the disc off centre.
        const double inset = disc.width() * 0.32;
        fillRound(painter, disc.adjusted(inset, inset, -inset, -inset), markColor);
    } else {
        // State_On wins if both flags are set. The dash is left for State_NoChange, since
        // unchecked boxes have returned above.
        drawStyleMark(painter, option->state & QStyle::State_On ? StyleMark::Check : StyleMark::Dash,
                      option->rect, markColor);
    }
    return true;
}

// Returns false for a line width of 0 and for an option that isn't a frame's, so the caller then
// treats the element as not drawn.
bool drawLineEditFrame(QPainter* painter, const QStyleOption* option)
{
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    // The editor inside a combo box or spin box has no frame of its own.
    return frame && frame->lineWidth > 0 &&
           drawEditorFace(painter, QStringLiteral("QLineEdit"), option, QPalette::Base);
}

// Draws a frame in one of two ways. A theme class with a positive corner radius gets the face of
// an editor, and other classes get four straight lines that leave the inside untouched.
bool drawSquareFrame(QPainter* painter, const QStyleOption* option, const QString& themeClass)
{
    if (getHintFromTheme(themeClass, QStringLiteral("borderRadius"), 0) > 0)
        return drawEditorFace(painter, themeClass, option);
    QStyleOption face = *option;
    // A QFrame with a sunken shadow has State_Sunken without being pressed, so the flag must not
    // select the colour of a pressed control.
    face.state &= ~(QStyle::State_Sunken | QStyle::State_Selected);
    // Focus takes precedence over the mouse: a focused frame keeps its focus colour while the
    // mouse is over it.
    if (option->state & QStyle::State_HasFocus)
        face.state &= ~QStyle::State_MouseOver;
    const QColor line = color(themeClass, QStringLiteral("border"), &face);
    // A class without a border colour means a frame without lines. The result is then true
    // although nothing is painted, which keeps the platform's frame away. It is false if the class
    // itself doesn't exist.
    if (!line.isValid())
        return hasThemeClass(themeClass);
    const int width = scaledHint(themeClass, QStringLiteral("borderWidth"), 1);
    drawLines(painter, option->rect, QMargins(width, width, width, width), line);
    return true;
}

// Draws the frame of a view, text editor or plain frame.
bool drawFrame(QPainter* painter, const QStyleOption* option, const QWidget* widget)
{
    // QPlainTextEdit and QTextEdit don't derive from each other, so each needs its own cast. Both
    // casts give null for a null widget, which then gets the plain frame.
    const auto* plainText = qobject_cast<const QPlainTextEdit*>(widget);
    const auto* richText = qobject_cast<const QTextEdit*>(widget);
    const bool isField = (plainText && !plainText->isReadOnly()) || (richText && !richText->isReadOnly());
    // An editable text field falls back to the plain frame's class if its own can't be drawn.
    // Read-only editors use the plain class from the start.
    return (isField && drawSquareFrame(painter, option, QStringLiteral("Border_Of_QTextEdit"))) ||
           drawSquareFrame(painter, option, QStringLiteral("Border_Of_QFrame"));
}

// Draws the frame of a group box, below its title.
bool drawGroupBoxFrame(QPainter* painter, const QStyleOption* option, const QWidget* widget)
{
    const auto* box = qobject_cast<const QGroupBox*>(widget);
    // A checkable box needs the title row for its check box even if the title is empty. Without a
    // QGroupBox to ask, a title is assumed.
    const bool hasTitle = !box || box->isCheckable() || !box->title().isEmpty();
    // With a font height of 16 and a scale of 1, the frame begins 19 pixels below the top. Without
    // a title it starts at the top edge.
    const int titleHeight = hasTitle ? option->fontMetrics.height() + scaled(3) : 0;
    return drawFace(painter, option->rect.adjusted(0, titleHeight, 0, 0), QStringLiteral("QGroupBox"),
                    option);
}

// Draws the focus ring around the whole control. The platform's style requests one inside a tool button, and
// one around the text of a check box or radio button.
bool drawFocus(QPainter* painter, const QStyleOption* option, const QWidget* widget)
{
    // The ring follows the button's own rectangle instead of the smaller one in the option. If the
    // theme lacks this class, the button gets the general ring below, around the option's
    // rectangle.
    if (qobject_cast<const QToolButton*>(widget) && hasThemeClass(QStringLiteral("NuvoFocusFrame"))) {
        drawButtonFocus(painter, widget->rect(), option);
        return true;
    }
    const bool isChoice = qobject_cast<const QCheckBox*>(widget) || qobject_cast<const QRadioButton*>(widget);
    QRect rect = option->rect;
    if (isChoice) {
        // The option describes the text's focus rectangle, so a fresh one is filled from the
        // widget to ask its style where the indicator is. The union of both then covers the
        // indicator, the text and the gap between them.
        QStyleOptionButton box;
        box.initFrom(widget);
        const auto indicator = qobject_cast<const QCheckBox*>(widget) ? QStyle::SE_CheckBoxIndicator
                                                                      : QStyle::SE_RadioButtonIndicator;
        rect |= widget->style()->subElementRect(indicator, &box, widget);
        // The negative amount makes the rectangle larger, by 4 pixels on each side at a scale of
        // 1. The intersection then removes what lies outside the part that partInsideParent()
        // returns.
        rect = kuiopt::shrunk(rect, -scaled(4)) & partInsideParent(widget);
    }
    // Set here, because trees that mark whole rows don't set it.
    QStyleOption focused = *option;
    focused.state |= QStyle::State_HasFocus;
    return drawFocusRing(painter, rect, &focused);
}

// Draws the line between the tabs and their page.
bool drawTabBarBase(const QStyleOptionTabBarBase* base, QPainter* painter)
{
    const QColor lineColor = color(QStringLiteral("QTabWidget"), QStringLiteral("border"));
    if (!base || !lineColor.isValid())
        return false;
    // The strip is one scaled pixel thick, and the tab bar's shape decides at which edge of the
    // rectangle it lies.
    painter->fillRect(tabEdge(base->rect, base->shape, scaled(1)), lineColor);
    return true;
}

// Fades the row of tabs into the window where it continues.
void drawTabTear(const QStyleOption* option, QPainter* painter, bool atLeft)
{
    const QRect rect = option->rect;
    QLinearGradient fade(rect.topLeft(), rect.topRight());
    // The colour is still opaque at its first use and transparent at its second, so setAlpha() has
    // to stay between the two calls. For the left tear, the opaque end is at position 0, the outer
    // edge, and for the right tear it is at position 1.
    QColor clear = option->palette.color(QPalette::Window);
    fade.setColorAt(atLeft ? 0 : 1, clear);
    clear.setAlpha(0);
    fade.setColorAt(atLeft ? 1 : 0, clear);
    painter->fillRect(rect, fade);
}

// Draws the background of a row under the mouse, below what the platform's style draws.
void drawRowUnderMouse(const QStyleOption* option, QPainter* painter)
{
    const QStyle::State shown = QStyle::State_Enabled | QStyle::State_MouseOver;
    const QColor background =
        color(QStringLiteral("Item_Of_QAbstractItemView"), QStringLiteral("background-hover"));
    // Both flags must be set, so a disabled row doesn't react to the mouse. A theme without a
    // hover colour leaves the row as it is.
    if ((option->state & shown) == shown && background.isValid())
        painter->fillRect(option->rect, background);
}

// Draws a part of a selected row. The outline has no side where the row continues.
bool drawSelection(QPainter* painter, const QStyleOption* option, bool isFirst, bool isLast)
{
    const QColor outline =
        color(QStringLiteral("Item_Of_QAbstractItemView"), QStringLiteral("border-selected"), nullptr);
    if (!outline.isValid())
        return false;
    // The flags follow the reading direction, but the margins below mean left and right. In a
    // right-to-left layout the first part is the rightmost one.
    if (option->direction == Qt::RightToLeft)
        std::swap(isFirst, isLast);
    const WholePixels pixels(painter, option->rect);
    // The lower limit of 1 keeps the outline from vanishing at a small scale.
    const int width = pixels.line(qMax(1, scaled(1)));
    painter->fillRect(pixels.rect(), outline);
    // The outline is what the second fill leaves uncovered. With a line width of 1, a first part
    // of 100 x 20 pixels gets an inner area of 99 x 18 that touches the right edge, where the next
    // part joins. A middle part has lines just at its top and bottom.
    painter->fillRect(
        pixels.rect() - QMargins(isFirst ? width : 0, width, isLast ? width : 0, width),
        option->palette.brush(option->state & QStyle::State_Enabled ? QPalette::Active : QPalette::Disabled,
                              QPalette::Highlight));
    return true;
}

// Draws the background of a selected item. Table cells have none, because they already have lines between
// them.
bool drawSelectedItem(const QStyleOptionViewItem* item, QPainter* painter, const QWidget* view)
{
    // The cast in drawPrimitive() gives null for an option of another type, which ends here as not
    // drawn.
    if (!item || !(item->state & QStyle::State_Selected) || qobject_cast<const QTableView*>(view))
        return false;
    const auto* const tree = qobject_cast<const QTreeView*>(view);
    const auto position = item->viewItemPosition;
    // In the first column of a tree, the indentation makes the item narrower than its column. With
    // a column of 200 and an item of 180 pixels, the other 20 belong to the row element, which
    // draws the outer side of the outline. An item as wide as its column closes that side itself.
    const bool followsBranch =
        tree && item->rect.width() < tree->columnWidth(item->index.column()) && item->index.column() == 0;
    // An item whose view gives no position is treated like a single one and gets an outline on
    // both sides. A middle item gets neither.
    const bool isAlone =
        position == QStyleOptionViewItem::Invalid || position == QStyleOptionViewItem::OnlyOne;
    return drawSelection(painter, item,
                         (isAlone || position == QStyleOptionViewItem::Beginning) && !followsBranch,
                         isAlone || position == QStyleOptionViewItem::End);
}

// Draws the arrow of a button with a menu. The platform's is too close to the edge of a push button, and
// covers the text of a tool button.
bool drawMenuArrow(QPainter* painter, const QStyleOption* option, const QWidget* button)
{
    const auto* pushButton = qstyleoption_cast<const QStyleOptionButton*>(option);
    if (pushButton && pushButton->features & QStyleOptionButton::HasMenu) {
        // On the theme's background of a default button, the arrow has the colour of its text.
        const QString prefix = buttonPrefix(option);
        // The label's colour applies if three things hold: the button is a default one, the theme
        // draws its label, and the button has no background of its own. Otherwise the general
        // arrow colour is used.
        const bool isOnDefault = prefix.startsWith(QLatin1String("default-")) &&
                                 pushButton->features & HasThemesLabel &&
                                 !hasOwnGround(option, QPalette::Button);
        const QColor markColor = isOnDefault ? color(QStringLiteral("QPushButton"), prefix + "text", option)
                                             : buttonArrowColor(option, QPalette::Button, button);
        // The shift goes towards the text: left in a left-to-right layout, right in a
        // right-to-left one.
        const int inwards = option->direction == Qt::RightToLeft ? scaled(8) : -scaled(8);
        // The platform's rectangle is too small for the arrow that other buttons have.
        const QRect area = kuiopt::calcCenterRect(option->rect, QSize(1, 1) * scaled(8));
        if (markColor.isValid())
            drawMark(painter, StyleMark::DownArrow, area.translated(inwards, 0), markColor);
        // Without a valid colour nothing has been painted. drawPrimitive() then tries its general
        // arrow in the option's rectangle.
        return markColor.isValid();
    }
    // A room of 0 means that this isn't a button with a menu arrow beside its icon, so the plain
    // arrow of drawPrimitive() gets its turn.
    const int room = StandardWidgets::menuArrowRoom(option, button);
    if (!room || !button || !hasThemeClass(QStringLiteral("QToolButton")))
        return false;
    // The arrow gets a strip at the end of the button. With a width of 40 and a room of 12, it
    // reaches from x = 27 to 39, and visualRect() mirrors it to 0 to 12 for right-to-left layouts.
    QRect area = button->rect();
    area.setLeft(area.right() - room);
    drawMark(painter, StyleMark::DownArrow, QStyle::visualRect(option->direction, button->rect(), area),
             labelPalette(option, QPalette::Button, button).color(QPalette::ButtonText));
    return true;
}

// Draws the sort arrow at the height of the header's text. The platform's is a little higher.
bool drawSortArrow(const QStyleOptionHeader* header, QPainter* painter, const QWidget* view)
{
    if (!header || !hasThemeClass(QStringLiteral("arrow")))
        return false;
    QRect rect = header->rect;
    // The arrow is centred in the height of the whole header: with a height of 24 and an arrow of
    // 10, its top is at 7. Vertical headers keep the given place, because there the height spans
    // many rows.
    if (view && header->orientation == Qt::Horizontal)
        rect.moveTop((view->height() - rect.height()) / 2);
    drawMark(painter,
             header->sortIndicator == QStyleOptionHeader::SortUp ? StyleMark::UpArrow : StyleMark::DownArrow,
             rect, arrowColorOn(header, QPalette::Button, header->state & QStyle::State_Enabled));
    return true;
}

// Draws the arrow that shows whether a tree row is open. A row without children gets no arrow but
// still counts as drawn, so the platform adds no branch of its own there.
bool drawBranch(const QStyleOption* option, QPainter* painter)
{
    if (!hasThemeClass(QStringLiteral("arrow")))
        return false;
    const bool isEnabled = option->state & QStyle::State_Enabled;
    // A selected row has the highlight behind its arrow, so the colour isn't derived from the Base
    // background that other rows have.
    const QColor markColor = option->state & QStyle::State_Selected
                                 ? arrowColor(isEnabled)
                                 : arrowColorOn(option, QPalette::Base, isEnabled);
    // The arrow of a closed row points in the reading direction, towards the row's text.
    const StyleMark closed =
        option->direction == Qt::RightToLeft ? StyleMark::LeftArrow : StyleMark::RightArrow;
    if (option->state & QStyle::State_Children)
        drawMark(painter, option->state & QStyle::State_Open ? StyleMark::DownArrow : closed, option->rect,
                 markColor);
    return true;
}

} // namespace

// Returns false for a null option, before a helper can read it. False can also follow partial
// painting, such as the hover background of an item, which then stays below what is drawn next.
bool StandardWidgets::drawPrimitive(QStyle::PrimitiveElement element, const QStyleOption* option,
                                    QPainter* painter, const QWidget* widget)
{
    if (!option)
        return false;
    // Paints a mark over the option's rectangle in the arrow colour of a button. Returns false
    // without painting if there is no such colour.
    const auto drawOwnMark = [&](StyleMark mark) {
        const QColor markColor = buttonArrowColor(option, QPalette::Button, widget);
        if (markColor.isValid())
            drawMark(painter, mark, option->rect, markColor);
        return markColor.isValid();
    };
    switch (element) {
    case QStyle::PE_PanelButtonCommand: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        const bool isFlat = button && button->features & QStyleOptionButton::Flat;
        // If the face can't be drawn, the focus ring is left out too. Otherwise the platform's
        // button would be painted over it.
        if (!(isFlat ? drawFlatButton(painter, option) : drawButton(painter, option)))
            return false;
        drawButtonFocus(painter, option->rect, option);
        return true;
    }
    case QStyle::PE_PanelButtonTool:
        // An auto-raise button is drawn flat. No focus ring is added here, because for tool
        // buttons it comes through PE_FrameFocusRect and drawFocus().
        return option->state & QStyle::State_AutoRaise ? drawFlatButton(painter, option)
                                                       : drawButton(painter, option);
    case QStyle::PE_IndicatorCheckBox:
        return drawIndicator(painter, option, QStringLiteral("QCheckBox"));
    case QStyle::PE_IndicatorRadioButton:
        return drawIndicator(painter, option, QStringLiteral("QRadioButton"));
    case QStyle::PE_PanelLineEdit:
        return drawLineEditFrame(painter, option);
    case QStyle::PE_IndicatorBranch:
        return drawBranch(option, painter);
    case QStyle::PE_Frame:
        return drawFrame(painter, option, widget);
    case QStyle::PE_FrameFocusRect:
        return drawFocus(painter, option, widget);
    case QStyle::PE_FrameGroupBox:
        return drawGroupBoxFrame(painter, option, widget);
    case QStyle::PE_FrameTabWidget:
        return drawFace(painter, option->rect, QStringLiteral("QTabWidget"), option, QPalette::Window);
    case QStyle::PE_IndicatorTabTearLeft:
    case QStyle::PE_IndicatorTabTearRight:
        // The fade takes its colour from the option's palette and would work without a theme, so
        // the theme class has to be checked here.
        if (!hasThemeClass(QStringLiteral("QTabBar")))
            return false;
        drawTabTear(option, painter, element == QStyle::PE_IndicatorTabTearLeft);
        return true;
    case QStyle::PE_FrameTabBarBase:
        return drawTabBarBase(qstyleoption_cast<const QStyleOptionTabBarBase*>(option), painter);
    case QStyle::PE_PanelItemViewItem:
        // The hover background must come first: a selected item then covers it, and for other
        // items the platform draws above it.
        drawRowUnderMouse(option, painter);
        return drawSelectedItem(qstyleoption_cast<const QStyleOptionViewItem*>(option), painter, widget);
    case QStyle::PE_PanelItemViewRow: {
        if (!(option->state & QStyle::State_Selected) || option->rect.isEmpty())
            return false;
        // The part of a tree row before its first item looks like the item. A table's cell covers it, unless
        // a style sheet draws only the cell's text.
        QStyleOption row = *option;
        if (qobject_cast<const QTreeView*>(widget))
            row.palette = rowPalette(option->palette);
        // The side towards the items stays open, and drawSelectedItem() leaves out the matching
        // side of the first item, so the two look like one outline.
        return drawSelection(painter, &row, true, false);
    }
    case QStyle::PE_PanelScrollAreaCorner: {
        const QColor background = color(QStringLiteral("QScrollBar"), QStringLiteral("background"));
        if (background.isValid())
            painter->fillRect(option->rect, background);
        return background.isValid();
    }
    case QStyle::PE_IndicatorHeaderArrow:
        return drawSortArrow(qstyleoption_cast<const QStyleOptionHeader*>(option), painter, widget);
    case QStyle::PE_PanelTipLabel:
        // A program's style sheet that has drawn a background sets an empty brush.
        return option->palette.brush(QPalette::Window).style() == Qt::NoBrush ||
               drawFace(painter, option->rect, QStringLiteral("QToolTip"), option);
    case QStyle::PE_IndicatorTabClose:
        // The cross comes after the face and is skipped if the face can't be drawn.
        return drawFlatButton(painter, option) && drawOwnMark(StyleMark::Cross);
    case QStyle::PE_IndicatorArrowUp:
        return drawOwnMark(StyleMark::UpArrow);
    case QStyle::PE_IndicatorArrowDown:
        // Buttons with a menu request the same element as other down arrows, so their special
        // placement is tried first.
        return drawMenuArrow(painter, option, widget) || drawOwnMark(StyleMark::DownArrow);
    case QStyle::PE_IndicatorArrowLeft:
        return drawOwnMark(StyleMark::LeftArrow);
    case QStyle::PE_IndicatorArrowRight:
        return drawOwnMark(StyleMark::RightArrow);
    default:
        return false;
    }
}

// Finds the theme's name for a standard pixmap after mirroring the direction-dependent ones. A
// pixmap that isn't in the table gives a null icon.
QIcon StandardWidgets::standardIcon(QStyle::StandardPixmap which, const QStyleOption* option,
                                    const QWidget* widget)
{
    const struct
    {
        QStyle::StandardPixmap which;
        const char* name;
        IconDimension dimension;
    } icons[] = {
        {QStyle::SP_LineEditClearButton, "dialogbox_close", IconDimensionSmall},
        {QStyle::SP_TitleBarCloseButton, "dialogbox_close", IconDimensionSmall},
        {QStyle::SP_TitleBarNormalButton, "frame_title_restore", IconDimensionAny},
        {QStyle::SP_ArrowBack, "dialogbox_stroke_previous", IconDimensionSmall},
        {QStyle::SP_ArrowForward, "dialogbox_stroke_nextpage", IconDimensionSmall},
        {QStyle::SP_FileDialogBack, "filedialog_back", IconDimensionAny},
        {QStyle::SP_FileDialogToParent, "filedialog_up", IconDimensionAny},
        {QStyle::SP_FileDialogNewFolder, "filedialog_newfolder", IconDimensionAny},
        {QStyle::SP_FileDialogListView, "filedialog_viewmode", IconDimensionAny},
        {QStyle::SP_DirIcon, "format_fill_folder", IconDimensionAny},
        {QStyle::SP_DirOpenIcon, "format_fill_folder", IconDimensionAny},
        {QStyle::SP_DirClosedIcon, "format_fill_folder", IconDimensionAny},
        {QStyle::SP_DirLinkIcon, "format_fill_folder", IconDimensionAny},
        {QStyle::SP_DirHomeIcon, "filedialog_place_folder", IconDimensionAny},
        {QStyle::SP_DesktopIcon, "filedialog_place_desktop", IconDimensionAny},
        {QStyle::SP_ComputerIcon, "filedialog_place_computer", IconDimensionAny},
        {QStyle::SP_FileIcon, "format_fill_other", IconDimensionAny},
        {QStyle::SP_ArrowUp, "scrollbar_subline", IconDimensionMedium},
        {QStyle::SP_ArrowDown, "button_stroke_arrow", IconDimensionSmall},
        {QStyle::SP_ArrowLeft, "dialogbox_stroke_previous", IconDimensionSmall},
        {QStyle::SP_ArrowRight, "dialogbox_stroke_nextpage", IconDimensionSmall},
        {QStyle::SP_ToolBarHorizontalExtensionButton, "location_path_more", IconDimensionSmall},
        {QStyle::SP_ToolBarVerticalExtensionButton, "location_path_more", IconDimensionSmall},
        {QStyle::SP_MessageBoxInformation, "reminder_surface_information", IconDimensionLarge},
        {QStyle::SP_MessageBoxWarning, "reminder_surface_warning", IconDimensionLarge},
        {QStyle::SP_MessageBoxCritical, "reminder_surface_error", IconDimensionLarge},
        {QStyle::SP_MessageBoxQuestion, "reminder_surface_question", IconDimensionLarge},
    };
    // The option's direction comes first, then the widget's, and the application's applies if both
    // are null.
    const Qt::LayoutDirection direction = option   ? option->direction
                                          : widget ? widget->layoutDirection()
                                                   : QGuiApplication::layoutDirection();
    // In right-to-left layouts, "back" points right. The value is replaced by a plain arrow that
    // has its own entry below, so SP_FileDialogBack also loads the icon of SP_ArrowRight. A direct
    // request for a left or right arrow isn't mirrored.
    if (direction == Qt::RightToLeft && (which == QStyle::SP_ArrowBack || which == QStyle::SP_FileDialogBack))
        which = QStyle::SP_ArrowRight;
    else if (direction == Qt::RightToLeft && which == QStyle::SP_ArrowForward)
        which = QStyle::SP_ArrowLeft;
    for (const auto& entry : icons) {
        if (entry.which != which)
            continue;
        const QIcon icon = loadIcon(QString::fromLatin1(entry.name), widget, entry.dimension);
        // An icon object can exist without having an image. A trial pixmap finds this out, and the
        // search can stop because the table has one entry for each pixmap.
        if (icon.pixmap(QSize(16, 16)).isNull())
            break;
        return icon;
    }
    return QIcon();
}
