/*
 * Draws one menu item at a time. drawControl_MenuItem saves the painter and hands the item to a
 * MenuItemPainter, which reads the option's state on construction and then draws either a
 * separator or the whole item. An item is painted from back to front: background, icon, text,
 * arrow and focus border. These steps share m_rect, which loses its paddings first, and the result
 * of the background step helps to choose the label's colour.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoMenu.h"

#include <QComboBox>
#include <QPainter>
#include <QStyleOptionMenuItem>
#include <QWidget>

using namespace KDrawHelper;

namespace {

constexpr int MarkSize = 16;
constexpr int CornerNotchMaximumIcon = 32;
// Nearly black at an opacity of 13 in 255, about 5%, so what lies below shows through.
const QColor HoverMask(13, 13, 13, 13);

QRect inset(const QRect& rect, int horizontal, int vertical)
{
    return rect.adjusted(horizontal, vertical, -horizontal, -vertical);
}

// Returns the theme class of a menu's items. Menus can have their own.
QString itemThemeClass(const QWidget* menu)
{
    const QString menuClass = menu ? menu->property("themeClassName").toString() : QString();
    const auto* const toolkitMenu = qobject_cast<const NuvoMenu*>(menu);
    QString themeClass = NuvoMenu::defaultMenuItemTheme();
    // The last class that exists wins. A menu class "Tool" tries ToolItem and then Tool_Item, and
    // takes the second if the theme has both. A NuvoMenu's own choice replaces the first
    // candidate, and the default remains if neither exists.
    for (const QString& candidate :
         {toolkitMenu ? toolkitMenu->getMenuItemTheme() : menuClass + "Item", menuClass + "_Item"}) {
        if (hasThemeClass(candidate))
            themeClass = candidate;
    }
    return themeClass;
}

// Draws the parts of a menu item. Positions are from left to right, and mirrored when drawn.
class MenuItemPainter
{
public:
    // Members are initialised in the order of their declarations, and m_rect already calls
    // metric(), which reads m_style, m_option and m_menu. Keep those three above it, and m_enabled
    // above m_highlighted.
    MenuItemPainter(const NuvoStyle* style, const QStyleOptionMenuItem* option, QPainter* painter,
                    const QWidget* menu)
        : m_style(style)
        , m_option(option)
        , m_painter(painter)
        , m_menu(menu)
        , m_themeClass(itemThemeClass(menu))
        , m_rect(inset(option->rect, 0, metric(NuvoStyle::PM_MenuItemVMargin)))
        , m_enabled(option->state & QStyle::State_Enabled)
        , m_focused(option->state & QStyle::State_HasFocus)
        , m_pressed(option->state & QStyle::State_Selected && option->state & QStyle::State_Sunken)
        , m_highlighted(m_enabled && option->state & QStyle::State_Selected &&
                        !(menu && menu->property(VuviZi::Prop_IgnoreHoverState).toBool()))
        , m_hasIcon(hasPicture(option->icon))
    {}

    void drawSeparator()
    {
        // sizeFromContents reads the same hint for the height, so name and default have to match
        // there.
        const int thickness = scaledHint(m_menu ? m_menu->metaObject()->className() : "", "separator", 1);
        const QRect line = kuiopt::calcVCenterRect(m_rect, thickness);
        m_painter->fillRect(inset(line, metric(NuvoStyle::PM_MenuSeparatorIndent), 0),
                            color("separator", Qt::lightGray));
    }

    void draw()
    {
        // The separator has an indent of its own, so this padding isn't taken off in the
        // constructor.
        m_rect = inset(m_rect, metric(NuvoStyle::PM_MenuItemHPadding), 0);
        m_margins = m_style->marginsMetric(NuvoStyle::MenuItem, m_option);
        const bool onBackground = drawBackground();
        drawIcon();
        drawText(onBackground);
        if (m_option->menuItemType == QStyleOptionMenuItem::SubMenu)
            drawSubMenuArrow();
        if (m_focused && m_enabled)
            drawFocusBorder(m_painter, m_rect, m_themeClass, m_option, AllCorners, radius());
    }

private:
    // Mirrors inside the whole item, so the paddings change sides too. In a right-to-left item
    // from 0 to 199, a part of 16 pixels at 10 goes to 200 - 10 - 16 = 174.
    QRect visual(const QRect& rect) const
    {
        return QStyle::visualRect(m_option->direction, m_option->rect, rect);
    }

    int metric(QStyle::PixelMetric metric) const { return m_style->pixelMetric(metric, m_option, m_menu); }

    QColor color(const char* property, const QColor& fallback) const
    {
        return getColorFromTheme(m_themeClass, QString::fromLatin1(property), fallback);
    }

    int radius() const { return scaledHint(m_themeClass, "borderRadius", 4); }

    // A NuvoMenu answers for itself. In other menus, one item with an icon or a check mark gives
    // all items the column, so that their texts line up.
    bool hasIconColumn() const
    {
        if (const auto* const toolkitMenu = qobject_cast<const NuvoMenu*>(m_menu))
            return toolkitMenu->getIconSpaceFlag();
        return !m_menu || m_option->maxIconWidth >= 1 || m_option->menuHasCheckableItems;
    }

    int iconWidth() const { return hasIconColumn() ? metric(NuvoStyle::PM_MenuIconWidth) : 0; }

    // Returns the width of the shortcut column, which the menu calculates for all its items.
    int shortcutColumnWidth() const { return m_option->tabWidth >= 1 ? m_option->tabWidth : scaled(16); }

    // Returns whether the item has a background.
    bool drawBackground()
    {
        QColor background;
        if (m_highlighted) {
            background = color(m_pressed   ? "background-down"
                               : m_focused ? "background-focus"
                                           : "background-hover",
                               HoverMask);
        } else if (m_option->checked) {
            // Other checked items get no background; drawIcon shows their state with a mark or a
            // box behind the icon.
            if (m_hasIcon && !m_option->menuHasCheckableItems)
                background = color("background-selected", HoverMask);
        } else if (m_option->state & QStyle::State_Children && m_option->state & QStyle::State_Item) {
            drawSplitLine();
        }
        if (!background.isValid())
            return false;

        // The focused item gets a ring instead of the fill, yet still counts as having a
        // background, so its label takes the hover colour.
        if (m_highlighted && m_focused && !m_pressed) {
            const QString border = attachPropState(QStringLiteral("border"), StateFocus);
            drawBorder(m_painter, m_rect, QString(), m_option, AllCorners, radius(), -1, QString(), {},
                       metric(NuvoStyle::PM_MenuFocusRingWidth),
                       getColorFromTheme(m_themeClass, border, Qt::blue));
        } else {
            m_painter->setRenderHint(QPainter::Antialiasing);
            m_painter->fillPath(getBoundPath(m_rect, radius(), AllCorners), background);
            // Antialiasing would blur the line under a letter.
            m_painter->setRenderHint(QPainter::Antialiasing, false);
        }
        return true;
    }

    // Draws the line between an item and its submenu's arrow.
    void drawSplitLine()
    {
        QRect line = inset(m_rect, 0, scaled(1));
        // setLeft keeps the right edge and setWidth the left one, so the width has to be set last.
        // With a right edge of 190 and a column of 16, the line starts at 174.
        line.setLeft(m_rect.right() - shortcutColumnWidth());
        line.setWidth(qMax(1, int(NuvoStyle::uiFontDpiScaled(1))));
        m_painter->fillRect(visual(line), Qt::gray);
    }

    // The result is already mirrored. The icon and its margins are centred as one block, so
    // unequal margins move it off the middle: in a row of 30 with margins of 6 above and 2 below,
    // an icon of 16 starts at 3 + 6 = 9 instead of 7.
    QRect iconRect() const
    {
        const int width = iconWidth();
        const QSize size = m_hasIcon ? m_option->icon.actualSize(QSize(width, width))
                                     : NuvoStyle::uiFontDpiScaledSize(QSize(MarkSize, MarkSize));
        const QRect row =
            kuiopt::calcVCenterRect(m_rect, size.height() + m_margins.top() + m_margins.bottom());
        return visual(QRect(QPoint(row.left() + m_margins.left(), row.top() + m_margins.top()), size));
    }

    void drawIcon()
    {
        QRect rect = iconRect();
        if (!m_hasIcon) {
            if (m_option->checked)
                drawMark("combobox_stroke_check", rect);
            return;
        }
        if (m_option->checked && !m_highlighted)
            drawCheckedIconBox(rect);
        if (rect.size() == QSize(10, 10))
            rect.translate(0, 1);
        m_option->icon.paint(m_painter, rect, Qt::AlignCenter, m_enabled ? QIcon::Normal : QIcon::Disabled);
    }

    // The negative inset makes the box larger than the icon, so it has to be painted first. At
    // scale 1, an icon of 16 in a column of 20 gets a box of 16 + 2 * 4 = 24.
    void drawCheckedIconBox(const QRect& icon)
    {
        const bool notched = iconWidth() > NuvoStyle::dpiScaled(CornerNotchMaximumIcon);
        const int margin = scaled(notched ? 3 : 4);
        m_painter->setRenderHint(QPainter::Antialiasing, notched);
        m_painter->fillPath(getBoundPath2(inset(icon, -margin, -margin), notched ? AllCorners : 0),
                            color("checkIconBackground", Qt::transparent));
        m_painter->setRenderHint(QPainter::Antialiasing, false);
    }

    void drawMark(const QString& name, const QRect& area)
    {
        const QIcon icon =
            loadIcon(checkCleanSurface(m_menu) ? "clean_" + name : name, m_style, IconDimensionMedium);
        icon.paint(m_painter,
                   kuiopt::calcCenterRect(area, NuvoStyle::uiFontDpiScaledSize(QSize(MarkSize, MarkSize))),
                   Qt::AlignCenter, m_enabled ? QIcon::Normal : QIcon::Disabled);
    }

    // The gap after the icon column goes when there is no column. With a left edge of 4, margins
    // of 8 and a column of 16, the text starts at 4 + 8 + 16 + 8 = 36, otherwise at 12.
    int textLeft() const
    {
        const int width = iconWidth();
        int left = m_rect.left() + m_margins.left() + width + (width > 0 ? m_margins.right() : 0);
        // Moves the text closer to a column that holds only check marks, but not past the left
        // margin.
        if (m_option->maxIconWidth == 0 && m_option->menuHasCheckableItems)
            left = qMax(m_rect.left() + m_margins.left(), left - scaled(4));
        return left + (m_menu ? m_menu->property("item-text-offset").toInt() : 0);
    }

    // Reads the text, which may end with a flag. Qt appends the shortcut after it.
    void readText()
    {
        QString text = m_option->text;
        text.remove('\n');
        const int tab = text.indexOf('\t');
        // Without a tab, the index is -1 and left() returns the whole text.
        m_label = text.left(tab);
        m_shortcut = tab < 0 ? QString() : text.mid(tab + 1);
        // The flag may end either part. If the text is Open/f:rp, a tab and Ctrl+O, the shortcut
        // has no mark, so the label is tried next and becomes Open.
        const auto take = [this](const QString& mark) {
            for (QString* part : {&m_shortcut, &m_label}) {
                if (!part->endsWith(mark))
                    continue;
                part->chop(mark.size());
                return true;
            }
            return false;
        };
        m_hasRedPoint = take(NuvoStyle::styleFlagSuffix_RedPoint());
        // At most one flag is set, and the red point has precedence.
        m_critical = !m_hasRedPoint && take(NuvoStyle::styleFlagSuffix_Critical());
    }

    QFont textFont() const
    {
        QFont font = m_option->font;
        const QVariant defaultBold = m_menu ? m_menu->property("item-default-bold") : QVariant();
        // A missing property counts as true, so only an explicit false keeps the default item from
        // being bold.
        if (m_option->menuItemType == QStyleOptionMenuItem::DefaultItem &&
            (!defaultBold.isValid() || defaultBold.toBool()))
            font.setBold(true);
        return font;
    }

    // Returns the text colour of an item with a flag, or fallback for other items.
    QColor flaggedTextColor(const QColor& fallback) const
    {
        if (m_enabled && m_hasRedPoint)
            return color("text-red-point", fallback);
        if (m_enabled && m_critical)
            return color("text-critical", fallback);
        // An invalid colour tells the callers to use their own. The fallback only serves enabled
        // items with a flag.
        return QColor();
    }

    void drawText(bool onBackground)
    {
        readText();
        if (m_label.isEmpty() && m_shortcut.isEmpty())
            return;
        QRect rect = m_rect.adjusted(0, scaled(1), -scaled(1), 0);
        rect.setLeft(textLeft());
        int flags =
            Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine | Qt::TextDontClip | Qt::TextShowMnemonic;
        if (!m_style->styleHint(QStyle::SH_UnderlineShortcut, m_option, m_menu))
            flags |= Qt::TextHideMnemonic;

        const QFont font = textFont();
        const QFontMetrics metrics(font);
        m_painter->setFont(font);
        int labelWidth = rect.width();
        if (!m_shortcut.isEmpty()) {
            const int shortcutWidth = metrics.boundingRect(m_shortcut).width();
            // The label may fill what the shortcut leaves. With 200 pixels, a shortcut of 40 and a
            // spacing of 20, it is elided at 140.
            labelWidth -= metric(NuvoStyle::PM_MenuShortcutSpacing) + shortcutWidth;
            drawShortcut(rect, shortcutWidth, flags, font);
        }
        const QString label = metrics.elidedText(m_label, Qt::ElideRight, labelWidth, flags);
        drawLabel(label, rect, flags, font, onBackground);
        // The point follows the elided label that is visible, not the full one.
        if (m_hasRedPoint)
            drawRedPoint(rect.left() + metrics.size(flags, label).width(), metrics.height());
    }

    // Returns the program's text colour for the list of a combo box, if the theme's can't be read on the
    // program's background. Otherwise, returns an invalid colour.
    QColor ownTextColor() const
    {
        const QPalette& palette = m_option->palette;
        // The list has the colour of the window. Some style sheets only give one to the view below.
        const bool hasWindow = palette.color(QPalette::Window).alpha() > 0;
        const QPalette::ColorRole ground = hasWindow ? QPalette::Window : QPalette::Base;
        // Qt passes the combo box as the widget for the items of its list, hence the cast. After
        // an invalid result, drawLine uses the theme's colour.
        if (!qobject_cast<const QComboBox*>(m_menu) || !StandardFaces::hasOwnGround(m_option, ground) ||
            StandardFaces::isReadable(color("text", QColor()), palette.color(ground)))
            return QColor();
        return StandardFaces::labelPalette(m_option, ground, m_menu)
            .color(m_enabled ? QPalette::Active : QPalette::Disabled,
                   hasWindow ? QPalette::WindowText : QPalette::Text);
    }

    void drawLabel(const QString& label, const QRect& rect, int flags, const QFont& font, bool onBackground)
    {
        const QColor plain = m_enabled ? color("text", QColor()) : getDisabledTextColor();
        const QColor flagged = flaggedTextColor(plain);
        // On a background of its own, the item no longer depends on the program's colours, so
        // ownTextColor isn't asked.
        const QColor usual = onBackground ? color("text-hover", plain) : ownTextColor();
        drawLine(label, rect, flags, font, flagged.isValid() ? flagged : usual);
    }

    // Draws a text. If color is invalid, the text has the colour of the theme.
    void drawLine(const QString& text, const QRect& rect, int flags, const QFont& font, const QColor& color)
    {
        // Callers pass rectangles from left to right, since they are mirrored here. The prefix is
        // needed because this class has a drawText of its own, which would hide the function.
        KDrawHelper::drawText(m_painter, visual(rect), text, flags, font, m_themeClass, m_option,
                              Qt::ElideNone, QStringLiteral("text"), {}, color);
    }

    void drawShortcut(QRect rect, int width, int flags, const QFont& font)
    {
        // Longer shortcuts start further left, so all of them end at the same place although the
        // text is left-aligned. With a right edge of 190 and a width of 40, the start is 190 - 16
        // - 40 = 134.
        rect.setLeft(rect.right() - scaled(16) - width);
        const QColor plain = m_enabled ? color("text-shortcut", Qt::black) : getDisabledTextColor();
        const QColor flagged = flaggedTextColor(plain);
        drawLine(m_shortcut, rect, flags, font, flagged.isValid() ? flagged : plain);
    }

    void drawRedPoint(int labelEnd, int fontHeight)
    {
        const int pointRadius = scaledHint(m_themeClass, "radius-red-point", 3);
        // Without offsets, the point touches the end of the label and the top of the text line. In
        // a row of 28 from 0, with a font height of 16 and a radius of 3, its centre is at 6 + 3 =
        // 9.
        const QPoint center(labelEnd + pointRadius + scaledHint(m_themeClass, "offset-x-red-point", 0),
                            m_rect.top() + (m_rect.height() - fontHeight) / 2 + pointRadius +
                                scaledHint(m_themeClass, "offset-y-red-point", 0));
        m_painter->save();
        m_painter->setRenderHint(QPainter::Antialiasing);
        m_painter->setPen(Qt::NoPen);
        m_painter->setBrush(color("red-point", Qt::red));
        m_painter->drawEllipse(visual(kuiopt::calcRectFromCenter(center, pointRadius, pointRadius)));
        m_painter->restore();
    }

    // Draws the submenu's arrow, at the same place in all menus.
    void drawSubMenuArrow()
    {
        const int width = scaled(16);
        const QRect area(m_rect.right() + 1 - width, m_rect.top(), width, m_rect.height());
        m_painter->save();
        // Flipping the painter turns the arrow as well as its place, which visual() can't do, so
        // area must stay unmirrored. In an item from 0 to 199, x becomes 200 - x, and the strip
        // from 174 to 190 lands on 10 to 26.
        if (m_option->direction == Qt::RightToLeft) {
            m_painter->translate(m_option->rect.left() + m_option->rect.right() + 1, 0);
            m_painter->scale(-1, 1);
        }
        drawMark("menu_stroke_right_arrow", area.translated(-scaled(7), 0));
        m_painter->restore();
    }

    const NuvoStyle* const m_style;
    const QStyleOptionMenuItem* const m_option;
    QPainter* const m_painter;
    const QWidget* const m_menu;
    const QString m_themeClass;
    QRect m_rect;
    QMargins m_margins;
    const bool m_enabled;
    const bool m_focused;
    const bool m_pressed;
    const bool m_highlighted;
    const bool m_hasIcon;
    QString m_label;
    QString m_shortcut;
    bool m_hasRedPoint = false;
    bool m_critical = false;
};

} // namespace

// readText finds the marks only at the end of a text, so neither of the two may end with the
// other.
QString NuvoStyle::styleFlagSuffix_Critical()
{
    return QStringLiteral("/f:cr");
}

QString NuvoStyle::styleFlagSuffix_RedPoint()
{
    return QStringLiteral("/f:rp");
}

void NuvoStyle::drawControl_MenuItem(const QStyleOptionMenuItem* option, QPainter* painter,
                                     const QWidget* widget) const
{
    if (!option || !painter)
        return;
    // Items change the font, the render hints and the layout direction, which must not reach
    // whatever is painted next.
    painter->save();
    painter->setLayoutDirection(option->direction);
    MenuItemPainter item(this, option, painter, widget);
    if (option->menuItemType == QStyleOptionMenuItem::Separator)
        item.drawSeparator();
    else
        item.draw();
    painter->restore();
}
