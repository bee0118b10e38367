/*
 * Routes Qt's style calls to the toolkit's drawing code. The draw methods first pick out the
 * elements this class handles itself, then offer the rest to StandardWidgets, and leave what
 * remains to the base style through QProxyStyle. Hints and icons also get an own answer first and
 * the base style's answer otherwise. Dynamic properties on the widget, or on the option's style
 * object, choose between looks. Widgets are prepared in polish, and sizingStyle supplies an
 * instance even when another style is in use.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "core/DeviceInformation.h"
#include "platform/krt/i18n.h"
#include "platform/krt/product.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/KScrollWidgetArrowDrawer.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/KStyleOptionLiteSeprarator.h"
#include "ui/draw/style/KStyleOptionScrollWidgetArrow.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/draw/style/NuvoStyle_ListWidgetDrawer.h"
#include "ui/draw/style/PopupFrame.h"
#include "ui/draw/style/StandardWidgets.h"
#include "ui/draw/style/StyleMetric.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QCalendarWidget>
#include <QCheckBox>
#include <QFontDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPainter>
#include <QPointer>
#include <QRadioButton>
#include <QSplitterHandle>
#include <QStyleFactory>
#include <QTextFormat>

#include <private/qlabel_p.h>
#include <private/qwidget_p.h>

namespace {

// A null object and a property that was never set both count as false, because an invalid QVariant
// converts to false.
bool isSet(const QObject* object, const char* property)
{
    return object && object->property(property).toBool();
}

// Asks the option's style object instead of the widget, so it also works for calls that pass no
// widget. Without an option or a style object, the toolkit's look is used.
bool usesPlatformStyle(const QStyleOption* option)
{
    return option && isSet(option->styleObject, VuviZi::Prop_UseLegacyQtStyle);
}

// Compares by class name, which includes derived classes and needs no header of the menu. The
// property lets other widgets count as toolkit menus.
bool isToolkitMenu(const QWidget* widget)
{
    return widget && (widget->inherits("NuvoMenu") || isSet(widget, VuviZi::Prop_LiteMenuBased));
}

// Sets the colour of a calendar's weekends, but leaves formats of the host unchanged.
void colorWeekends(QCalendarWidget* calendar)
{
    // This property marks formats that were coloured here. After a change of skin, the old danger
    // colour is no longer Qt's red, and only the mark shows that it may be replaced.
    constexpr int isOurs = QTextFormat::UserProperty;
    const QColor danger = KDrawHelper::getColorFromTheme("CommonThemePalette", "danger", QColor());
    for (const Qt::DayOfWeek day : {Qt::Saturday, Qt::Sunday}) {
        QTextCharFormat format = calendar->weekdayTextFormat(day);
        // Qt's default weekend is red, so a first polish matches the red and later ones match the
        // mark. A weekend that the host made blue matches neither and is skipped, as is each day
        // when the theme has no danger colour.
        if (!danger.isValid() || !(format.foreground() == QBrush(Qt::red) || format.boolProperty(isOurs)))
            continue;
        format.setForeground(danger);
        format.setProperty(isOurs, true);
        calendar->setWeekdayTextFormat(day, format);
    }
}

// Sets the language of the months' and days' names to that of the texts around the calendar, unless the host
// has chosen a locale. The first day of the week is still the one of the user's country, or of the host.
void useLanguageOfTexts(QCalendarWidget* calendar)
{
    // The attribute tells of a locale set on the calendar itself, the comparison of one that comes
    // from a parent or the program's default. setLocale below sets the attribute too, so a second
    // polish returns here.
    if (calendar->testAttribute(Qt::WA_SetLocale) || calendar->locale() != QLocale::system())
        return;
    // Read before the locale changes, because QCalendarWidget then resets its first day to that of
    // the new locale.
    const Qt::DayOfWeek firstDay = calendar->firstDayOfWeek();
    calendar->setLocale(QLocale(krt::i18n::uiLanguage(true)));
    calendar->setFirstDayOfWeek(firstDay);
}

} // namespace

NuvoStyle::NuvoStyle(QStyle* baseStyle)
    : QProxyStyle(baseStyle)
{}

NuvoStyle::~NuvoStyle() = default;

// Returns the given style if it is a NuvoStyle, otherwise a shared instance for measuring. A null
// style also gets the shared one. The caller must not delete the result.
const NuvoStyle* sizingStyle(const QStyle* style)
{
    if (const auto* const own = qobject_cast<const NuvoStyle*>(style))
        return own;
    // The application owns the instance and deletes it as its child. The QPointer then becomes
    // null, so a later application object in the same process gets a new instance instead of a
    // dangling pointer.
    static QPointer<NuvoStyle> measures;
    if (!measures) {
        // With Fusion as a fixed base, values that NuvoStyle leaves to its base don't depend on
        // the style the application runs with. The proxy takes ownership of it.
        measures = new NuvoStyle(QStyleFactory::create(QStringLiteral("Fusion")));
        measures->setParent(QCoreApplication::instance());
    }
    return measures;
}

void NuvoStyle::setStyleToApp()
{
    // QApplication takes ownership and deletes the style it had before, so this object must be on
    // the heap and have no other owner.
    QApplication::setStyle(this);
}

// Can run again for the same widget, for example after a change of style, so the steps must bear
// repetition. The font dialog is only enlarged while it has exactly Qt's initial size, which keeps
// a size chosen by the host, and expandedTo never shrinks it.
void NuvoStyle::polish(QWidget* widget)
{
    if (!widget)
        return;
    // With WA_Hover, Qt repaints the handle when the mouse enters or leaves it.
    if (corvane::isTouchSupportEnabled() && qobject_cast<QSplitterHandle*>(widget))
        widget->setAttribute(Qt::WA_Hover);
    if (auto* view = qobject_cast<QAbstractItemView*>(widget))
        view->viewport()->setAttribute(Qt::WA_Hover); // for the hover look of rows
    if (auto* calendar = qobject_cast<QCalendarWidget*>(widget)) {
        colorWeekends(calendar);
        useLanguageOfTexts(calendar);
    }
    // Qt reads the margins of boxes for layouts before a program can give the box a fixed size.
    if (qobject_cast<QCheckBox*>(widget) || qobject_cast<QRadioButton*>(widget))
        QWidgetPrivate::get(widget)->setLayoutItemMargins(SE_CheckBoxLayoutItem);
    if (qobject_cast<QLineEdit*>(widget))
        widget->setAttribute(Qt::WA_Hover); // for the hover look of the outline
    // Formatted text contains the colours of its links, which differ between skins.
    if (auto* const label = qobject_cast<QLabel*>(widget)) {
        // Relies on Qt's private headers, so check these fields when moving to another Qt version.
        // The cast holds because a QLabel's private object is a QLabelPrivate.
        auto* const text = static_cast<QLabelPrivate*>(QWidgetPrivate::get(label));
        const bool isFormatted = text->effectiveTextFormat != Qt::PlainText;
        // The dirty flags make the label build its document again, now with the new link colour.
        // The |= keeps a flag that is already set on a plain label.
        text->textDirty |= isFormatted;
        text->textLayoutDirty |= isFormatted;
    }
    PopupFrame::attachTo(widget);
    QProxyStyle::polish(widget);
    // Qt's initial size of the dialog has only room for two fonts at a time.
    if (qobject_cast<QFontDialog*>(widget) && widget->size() == QSize(500, 360))
        widget->resize(widget->size().expandedTo(widget->sizeHint()));
}

void NuvoStyle::drawItemText(QPainter* painter, const QRect& rect, int flags, const QPalette& palette,
                             bool enabled, const QString& text, QPalette::ColorRole textRole) const
{
    // Only applies if the base style neither etches nor dithers disabled text and asks for grey.
    // Styles that don't know the toolkit's hint normally answer 0, which leads to the usual
    // drawing.
    const bool grey = !enabled && !text.isEmpty() && !styleHint(SH_EtchDisabledText) &&
                      !styleHint(SH_DitherDisabledText) && styleHint(SH_GrayDisabledText);
    if (!grey) {
        QProxyStyle::drawItemText(painter, rect, flags, palette, enabled, text, textRole);
        return;
    }
    // Only the pen is changed, so only the pen is put back. Palette and text role have no effect
    // on this path.
    const QPen pen = painter->pen();
    painter->setPen(Qt::gray);
    painter->drawText(rect, flags, text);
    painter->setPen(pen);
}

void NuvoStyle::drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                            const QWidget* widget) const
{
    // Draws nothing if the option has another type, because the platform's style doesn't have these elements.
    const auto drawWith = [&](auto draw, const auto* ofItsKind) {
        // The call through a member pointer is still virtual, so an override in a derived style is
        // used.
        if (ofItsKind)
            (this->*draw)(ofItsKind, painter, widget);
    };
    switch (quint32(element)) { // the own elements are none of Qt's enumerators
    case CE_ProgressBar:
        return drawWith(&NuvoStyle::drawControl_ProgressBar,
                        qstyleoption_cast<const QStyleOptionProgressBar*>(option));
    case CE_ProgressBarGroove:
        return drawWith(&NuvoStyle::drawControl_ProgressBarGroove,
                        qstyleoption_cast<const QStyleOptionProgressBar*>(option));
    case CE_ProgressBarContents:
        return drawWith(&NuvoStyle::drawControl_ProgressBarContents,
                        qstyleoption_cast<const QStyleOptionProgressBar*>(option));
    // An item with the platform's look leaves the switch and takes the same way as elements not
    // listed here.
    case CE_MenuItem:
        if (usesPlatformStyle(option))
            break;
        return drawWith(&NuvoStyle::drawControl_MenuItem,
                        qstyleoption_cast<const QStyleOptionMenuItem*>(option));
    case CE_MenuEmptyArea:
        return;
    case CE_Splitter:
        return drawControl_Splitter(option, painter, widget);
    case CE_NuvoButton:
        return drawWith(&NuvoStyle::drawControl_NuvoButton,
                        qstyleoption_cast<const KStyleOptionLiteButton*>(option));
    case CE_ScrollWidgetArrow:
        return drawWith(&NuvoStyle::drawControl_KScrollWidgetArrow,
                        qstyleoption_cast<const KStyleOptionScrollWidgetArrow*>(option));
    case CE_NuvoSperatorWidget:
        return drawWith(&NuvoStyle::drawControl_NuvoSperatorWidget,
                        qstyleoption_cast<const KStyleOptionLiteSeprarator*>(option));
    default:
        break;
    }
    // StandardWidgets returns whether it has drawn the element. The base style must only run if it
    // has not, or it would paint over the result.
    if (!StandardWidgets::drawControl(this, element, option, painter, widget))
        QProxyStyle::drawControl(element, option, painter, widget);
}

void NuvoStyle::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                              const QWidget* widget) const
{
    switch (quint32(element)) { // the own elements are none of Qt's enumerators
    case PE_PanelMenu:
        if (usesPlatformStyle(option))
            break;
        return drawPrimitive_MenuPanel(option, painter, widget);
    // Suppresses the separate frame that the base style would add to a menu.
    case PE_FrameMenu:
        return;
    case PE_Frame:
        if (!NuvoStyle_ListWidgetDrawer::checkStyleHint(widget))
            break;
        return NuvoStyle_ListWidgetDrawer::drawPrimitive(this, element, option, painter, widget);
    case PE_IndicatorBranch:
        if (!isSet(widget, VuviZi::Prop_DelegateUseLiteStyle))
            break;
        return drawPrimitive_NuvoTreeIndicatorBranch(option, painter, widget);
    // Without the property, the row's background is drawn further down like that of other views.
    case PE_PanelItemViewRow:
        if (isSet(widget, VuviZi::Prop_DelegateUseLiteStyle))
            return; // the delegate paints it
        break;
    case PE_KShadowBorder:
        if (const auto* border = qstyleoption_cast<const NuvoStyleOptionShadowBorder*>(option))
            drawPrimitive_KShadowBorder(border, painter, widget);
        return;
    case PE_KShadowLine:
        if (const auto* line = qstyleoption_cast<const NuvoStyleOptionShadowLine*>(option))
            drawPrimitive_KShadowLine(line, painter, widget);
        return;
    default:
        break;
    }
    if (!StandardWidgets::drawPrimitive(element, option, painter, widget))
        QProxyStyle::drawPrimitive(element, option, painter, widget);
}

void NuvoStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex* option,
                                   QPainter* painter, const QWidget* widget) const
{
    // Must come before StandardWidgets, so that scroll bars with the light look never reach its
    // drawing.
    if (control == CC_ScrollBar && NuvoStyle_LightScrollDrawer::checkStyleHint(widget))
        NuvoStyle_LightScrollDrawer::draw(painter, option, widget);
    else if (!StandardWidgets::drawComplexControl(this, control, option, painter, widget))
        QProxyStyle::drawComplexControl(control, option, painter, widget);
}

int NuvoStyle::styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                         QStyleHintReturn* returnData) const
{
    switch (quint32(hint)) {
    // In toolkit menus, a disabled item can't become the active one. Other menus follow the base
    // style.
    case SH_Menu_AllowActiveAndDisabled:
        if (isToolkitMenu(widget))
            return 0;
        break;
    case SH_Menu_SubMenuPopupDelay:
        return 100;
    case SH_Menu_SubMenuResetWhenReenteringParent:
        return 1;
    case SH_Menu_FlashTriggeredItem:
        if (krt::product::isMacAutoTest())
            return 0;
        break;
    case SH_ItemView_DrawDelegateFrame:
        // Otherwise, the field in which an item is renamed would be a hole in the selected row.
        if (KDrawHelper::hasThemeClass(QStringLiteral("QLineEdit")))
            return 1;
        break;
    // Scroll bars with the light look offer no context menu.
    case SH_ScrollBar_ContextMenu:
        if (NuvoStyle_LightScrollDrawer::checkStyleHint(widget))
            return 0;
        break;
    case SH_Table_GridLineColor: {
        const QColor line = KDrawHelper::getColorFromTheme("QHeaderView", "grid", QColor());
        // The hint carries a QRgb in an int, with the alpha always set to opaque. Black,
        // 0xff000000, is returned as -16777216, so a negative result is a normal colour and no
        // error.
        if (line.isValid())
            return int(line.rgb());
        break;
    }
    case SH_TextControl_FocusIndicatorTextCharFormat:
        // The focused link looks selected, because the platform's dotted line is hardly visible.
        if (auto* const look = qstyleoption_cast<QStyleHintReturnVariant*>(returnData); look && option) {
            QTextCharFormat format;
            format.setBackground(option->palette.highlight());
            format.setForeground(option->palette.highlightedText());
            look->variant = format;
            return 1;
        }
        break;
    case SH_MenuBased:
        return isToolkitMenu(widget);
    case SH_DialogButtonBox_ButtonsHaveIcons: // Qt's own are bitmaps in another look
        return 0;
    case SH_CheckMorph:
        return 1;
    case SH_HoverAttribute:
        return 0;
    default:
        break;
    }
    // SH_GrayDisabledText has no case above, so drawItemText gets the base style's answer from
    // here.
    return QProxyStyle::styleHint(hint, option, widget, returnData);
}

QIcon NuvoStyle::standardIcon(StandardPixmap which, const QStyleOption* option, const QWidget* widget) const
{
    // A null icon means that StandardWidgets has none for this value.
    const QIcon icon = StandardWidgets::standardIcon(which, option, widget);
    return icon.isNull() ? QProxyStyle::standardIcon(which, option, widget) : icon;
}

void NuvoStyle::drawControl_NuvoButton(const KStyleOptionLiteButton* option, QPainter* painter,
                                       const QWidget* widget) const
{
    // The button paints itself through the interface. The dynamic_cast is needed because QWidget
    // doesn't derive from it. A null widget, or one without the interface, draws nothing.
    if (const auto* drawer = dynamic_cast<const INuvoStyleOptionDrawer*>(widget))
        drawer->styledDraw(option, painter);
}

void NuvoStyle::drawControl_KScrollWidgetArrow(const KStyleOptionScrollWidgetArrow* option, QPainter* painter,
                                               const QWidget* widget) const
{
    // The drawer is created for each call, so it keeps no state between paints.
    KScrollWidgetArrowDrawer().draw(option, painter, widget);
}

#include "moc_NuvoStyle.cpp"
