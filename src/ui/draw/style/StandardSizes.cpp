#include "ui/draw/style/StandardWidgets.h"

#include "ui/draw/CellEditor.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/ScaledSum.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StandardFaces.h"

#include <QApplication>
#include <QDateTimeEdit>
#include <QFontInfo>
#include <QFrame>
#include <QLayout>
#include <QLineEdit>
#include <QRadioButton>
#include <QSlider>
#include <QStyleOption>

using namespace KDrawHelper;

namespace {

// The space that a QLineEdit and a combo box leave to the left of their text.
constexpr int LineEditMargin = 2;
constexpr int ComboBoxTextMargin = 1;
constexpr int ArrowWidth = 20; // in design pixels, for combo boxes and spin boxes

int frameWidth()
{
    return scaled(1);
}

// Returns the least distance from a field's edge to the editor inside it, which would otherwise cover the
// round corners.
int roundEdge()
{
    return scaled(3);
}

// Returns the height of fields and buttons with one line of text, including the frame. It is the toolkit's,
// also if the text is large.
int fieldHeight(int contentsHeight, const QWidget* widget)
{
    constexpr int smallText = 12;
    const QFont font = widget ? widget->font() : QApplication::font();
    const bool isSmall = QFontInfo(font).pixelSize() <= scaledForText(smallText);
    const int margin = scaled(isSmall ? 2 : 5);
    const int padding = scaledHint(QStringLiteral("QLineEdit"), QStringLiteral("padding")) + frameWidth();
    return std::max({scaled(isSmall ? 24 : 32), scaledSum({margin, getDesignTextLineHeight(font), margin}),
                     contentsHeight + 2 * padding});
}

// Returns the distance from the edge of a field of that size to its text. It is the same as in the toolkit's
// fields, but smaller in narrow ones, so that a few digits fit.
int fieldTextMargin(const QSize& field)
{
    constexpr int leastWidth = 120;
    constexpr int highestLow = 25;
    const QString themeClass = QStringLiteral("QLineEdit");
    const int usual = getHintFromTheme(themeClass, QStringLiteral("textMargin"), 0);
    const bool isWide = field.width() >= scaled(leastWidth) && field.height() > scaled(highestLow);
    return isWide ? scaledHint(themeClass, QStringLiteral("textMargin-high"), usual) : scaled(usual);
}

// Returns whether the field has a frame. The editor inside a combo box or spin box has none.
bool isFramed(const QStyleOption* option)
{
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    return frame && frame->lineWidth > 0;
}

// Returns the distance from the field's edge to its text. In an item view, a field has its text where the
// item had it.
int textMarginOf(const QStyleOption* field)
{
    const auto* const widget = qobject_cast<const QWidget*>(field->styleObject);
    const QWidget* const viewport = widget ? widget->parentWidget() : nullptr;
    if (!viewport || !widget->inherits("QExpandingLineEdit"))
        return fieldTextMargin(field->rect.size());
    const int margin =
        widget->style()->pixelMetric(QStyle::PM_FocusFrameHMargin, nullptr, viewport->parentWidget()) + 1;
    return qMax(margin, LineEditMargin + frameWidth());
}

QSize buttonSize(const QStyleOption* option, const QSize& contentsSize, const QWidget* widget)
{
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    const bool hasText = button && !button->text.isEmpty();
    const int width =
        contentsSize.width() + 2 * scaledHint("QPushButton", hasText ? "textMargin" : "padding");
    // A button's text doesn't include the pixels above and below that a field's text has.
    return QSize(hasText ? qMax(width, scaledHint("QPushButton", "minWidth")) : width,
                 fieldHeight(contentsSize.height() + 2, widget));
}

// Returns the size of a tool button: as high as a field if it has text, with equal margins if it only has an
// icon.
QSize toolButtonSize(const QStyleOption* option, const QSize& contentsSize, const QWidget* widget)
{
    const auto* button = qstyleoption_cast<const QStyleOptionToolButton*>(option);
    const bool hasTextLine = button && (button->toolButtonStyle == Qt::ToolButtonTextOnly ||
                                        button->toolButtonStyle == Qt::ToolButtonTextBesideIcon);
    return QSize(contentsSize.width() + scaled(8) + StandardWidgets::menuArrowRoom(option),
                 hasTextLine ? fieldHeight(contentsSize.height(), widget)
                             : contentsSize.height() + scaled(8));
}

// Returns the size that a style sheet adds to the text of a number or date field, or a null size if there is
// no style sheet. With one, Qt calculates the size itself and doesn't ask the application style.
QSize sheetMargins(const QAbstractSpinBox* box)
{
    if (!box || !box->style()->inherits("QStyleSheetStyle"))
        return QSize(0, 0);
    QStyleOptionSpinBox option;
    option.initFrom(box);
    option.buttonSymbols = box->buttonSymbols();
    return box->style()->sizeFromContents(QStyle::CT_SpinBox, &option, QSize(0, 0), box);
}

// Returns the width that a number or date field has left for its arrows and margins, or a very large one if
// there is no style sheet.
int roomBesideText(const QStyleOption* option, const QWidget* widget)
{
    const auto* const box = qobject_cast<const QAbstractSpinBox*>(widget);
    // While a field is constructed, it has no text yet.
    const int margins = box && box->testAttribute(Qt::WA_WState_Polished) ? sheetMargins(box).width() : 0;
    if (margins <= 0)
        return QWIDGETSIZE_MAX;
    // A program's own size hint could depend on this value.
    const auto* const dateField = qobject_cast<const QDateTimeEdit*>(box);
    const QSize hint = dateField ? dateField->QDateTimeEdit::sizeHint() : box->QAbstractSpinBox::sizeHint();
    return option->rect.width() - hint.width() + margins;
}

// Returns the width of the arrows of a combo box or spin box. They are narrower if the text needs the room.
int arrowWidth(const QStyleOption* option, const QWidget* widget)
{
    if (isFramelessFieldInCell(widget))
        return scaled(10);
    constexpr int leastWidth = 14;
    const int room = roomBesideText(option, widget) - roundEdge() - frameWidth();
    return qBound(scaled(leastWidth), room, scaled(ArrowWidth));
}

// Returns the rectangle of one of a spin box's arrows, each of which has half the height.
QRect spinArrowRect(const QStyleOption* box, const QWidget* widget, bool isUp)
{
    QRect rect = box->rect;
    rect.setLeft(rect.right() + 1 - arrowWidth(box, widget));
    const int middle = rect.top() + rect.height() / 2;
    if (isUp)
        rect.setBottom(middle - 1);
    else
        rect.setTop(middle);
    return QStyle::visualRect(box->direction, box->rect, rect);
}

QSize sliderSize(const QStyleOption* option, const QSize& platformSize)
{
    const auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (!slider)
        return platformSize;
    // Tick marks on one side move the handle to the other.
    const bool oneSided =
        slider->tickPosition == QSlider::TicksAbove || slider->tickPosition == QSlider::TicksBelow;
    const int room = scaled(oneSided ? 6 : 4);
    return platformSize + (slider->orientation == Qt::Vertical ? QSize(room, 0) : QSize(0, room));
}

// Returns the rectangle of a group box's title. The platform's is too small for some fonts, and its distance
// to the check box isn't scaled.
QRect groupBoxTitleRect(const QStyleOptionGroupBox* box, QRect rect)
{
    const int gap = box->subControls & QStyle::SC_GroupBoxCheckBox ? scaled(4) - 4 : 0;
    rect.translate(box->direction == Qt::RightToLeft ? -gap : gap, 0);
    const int missing = box->fontMetrics.size(Qt::TextShowMnemonic, box->text).width() - rect.width();
    if (missing > 0 && box->direction == Qt::RightToLeft)
        rect.setLeft(rect.left() - missing);
    else if (missing > 0)
        rect.setRight(rect.right() + missing);
    return rect;
}

// Returns the rectangle of a combo box's list whose items have a column for the check mark. It is wide enough
// for each text that the box has room for.
QRect widerListRect(const NuvoStyle* style, const QStyleOption* option, const QWidget* box, QRect list)
{
    const int boxMargins = 2 * fieldTextMargin(box->sizeHint()) + scaled(ArrowWidth);
    const QMargins popup = getMarginsFromTheme(QStringLiteral("NuvoComboBox_Popup"), QMargins());
    const QMargins item = style->marginsMetric(NuvoStyle::MenuItem);
    const int itemMargins = popup.left() + popup.right() + item.left() + 2 * item.right() +
                            style->pixelMetric(NuvoStyle::PM_MenuIconWidth) +
                            2 * style->pixelMetric(NuvoStyle::PM_MenuItemHPadding);
    const int missing = box->sizeHint().width() - boxMargins + itemMargins - list.width();
    if (missing > 0)
        list.adjust(option->direction == Qt::RightToLeft ? -missing : 0, 0,
                    option->direction == Qt::RightToLeft ? 0 : missing, 0);
    return list;
}

} // namespace

// Layouts let it reach over their edge, so that the boxes are in line with what is above and below them.
int StandardWidgets::choiceMargin()
{
    return hasThemeClass("QCheckBox") ? scaled(6) : 0;
}

int StandardWidgets::choiceMargin(const NuvoStyle* style, const QObject* object, int width)
{
    const auto* const box = qobject_cast<const QAbstractButton*>(object);
    if (!box || dynamic_cast<const INuvoStyleOptionDrawer*>(box))
        return box ? choiceMargin() : 0;
    QStyleOptionButton option;
    option.initFrom(box);
    option.text = box->text();
    QSize contents =
        style->itemTextRect(option.fontMetrics, QRect(), Qt::TextShowMnemonic, false, option.text).size();
    if (!box->icon().isNull())
        contents.rwidth() += box->iconSize().width() + 4;
    const QStyle::ContentsType type =
        qobject_cast<const QRadioButton*>(box) ? QStyle::CT_RadioButton : QStyle::CT_CheckBox;
    const int wanted = style->sizeFromContents(type, &option, contents, box).width();
    if (box->style()->sizeFromContents(type, &option, contents, box).width() != wanted)
        return 0; // a style sheet has given the box its size
    const int missing = wanted - qMin(width, box->maximumWidth());
    return qBound(0, choiceMargin() - (missing + 1) / 2, choiceMargin());
}

int StandardWidgets::cutChoiceMargin(const QObject* box, int margin)
{
    const auto* const widget = qobject_cast<const QWidget*>(box);
    const QWidget* const parent = widget && !widget->isWindow() ? widget->parentWidget() : nullptr;
    if (!parent || !parent->layout() || widget->x() != 0)
        return 0;
    return qMax(0, margin - parent->layout()->contentsRect().left());
}

int StandardWidgets::spinBoxTextHeight(const QWidget* widget)
{
    const auto* const editor = qobject_cast<const QLineEdit*>(widget);
    const auto* const box = qobject_cast<const QAbstractSpinBox*>(editor ? editor->parentWidget() : nullptr);
    // The buttons in an editor, which are actions, have the same size as icons.
    if (!box || !editor->actions().isEmpty() || !hasThemeClass("QLineEdit"))
        return 0;
    const int margins = sheetMargins(box).height();
    const int usual = 2 * box->style()->pixelMetric(QStyle::PM_SpinBoxFrameWidth, nullptr, box);
    const bool isOurs = margins == usual && margins > 0; // otherwise, a style sheet determines the size
    return isOurs ? fieldHeight(editor->fontMetrics().height() + 2, box) - margins : 0;
}

int StandardWidgets::menuArrowRoom(const QStyleOption* option, const QWidget* widget)
{
    const auto* button = qstyleoption_cast<const QStyleOptionToolButton*>(option);
    const bool hasArrow = button && button->features & QStyleOptionToolButton::HasMenu &&
                          !(button->features & QStyleOptionToolButton::MenuButtonPopup);
    const int room = hasArrow ? scaled(14) : 0;
    if (!room || !widget || button->icon.isNull() || button->toolButtonStyle == Qt::ToolButtonTextOnly)
        return room;
    const int frame = widget->style()->pixelMetric(QStyle::PM_DefaultFrameWidth, nullptr, widget);
    return widget->width() - 2 * frame < button->iconSize.width() + room ? 0 : room;
}

QRect StandardWidgets::subElementRect(const NuvoStyle* style, QStyle::SubElement element,
                                      const QStyleOption* option, const QRect& platformRect)
{
    if (element == QStyle::SE_LineEditContents && isFramed(option) && hasThemeClass("QLineEdit")) {
        const int side = textMarginOf(option) - LineEditMargin;
        return option->rect.adjusted(side, frameWidth(), -side, -frameWidth());
    }
    switch (element) {
    case QStyle::SE_CheckBoxLayoutItem:
    case QStyle::SE_RadioButtonLayoutItem:
        if (option) {
            const int margin = choiceMargin(style, option->styleObject, option->rect.width());
            return option->rect.adjusted(margin, 0, -margin, 0);
        }
        return platformRect;
    case QStyle::SE_CheckBoxIndicator:
    case QStyle::SE_CheckBoxContents:
    case QStyle::SE_CheckBoxFocusRect:
    case QStyle::SE_CheckBoxClickRect:
    case QStyle::SE_RadioButtonIndicator:
    case QStyle::SE_RadioButtonContents:
    case QStyle::SE_RadioButtonFocusRect:
    case QStyle::SE_RadioButtonClickRect: {
        if (!option)
            return platformRect;
        const int margin = choiceMargin(style, option->styleObject, option->rect.width());
        const bool isMirrored = option->direction == Qt::RightToLeft;
        return platformRect.translated(
            isMirrored ? -margin : margin - cutChoiceMargin(option->styleObject, margin), 0);
    }
    default:
        break;
    }
    // The platform's style only marks the text.
    if (element == QStyle::SE_ItemViewItemFocusRect && hasThemeClass("NuvoFocusFrame"))
        return option->rect;
    return platformRect;
}

QRect StandardWidgets::subControlRect(const NuvoStyle* style, QStyle::ComplexControl control,
                                      const QStyleOptionComplex* option, QStyle::SubControl subControl,
                                      const QWidget* widget, const QRect& platformRect)
{
    if (control == QStyle::CC_GroupBox && subControl == QStyle::SC_GroupBoxLabel) {
        const auto* box = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
        return box ? groupBoxTitleRect(box, platformRect) : platformRect;
    }
    if (control == QStyle::CC_ComboBox && subControl == QStyle::SC_ComboBoxListBoxPopup && widget) {
        // Qt reads this value first and then adds the list's margins.
        for (const auto* const child : widget->findChildren<QFrame*>(QString(), Qt::FindDirectChildrenOnly))
            child->ensurePolished();
        if (style->styleHint(QStyle::SH_ComboBox_Popup, option, widget) && hasThemeClass("QLineEdit"))
            return widerListRect(style, option, widget, platformRect);
    }
    const bool isSpinArrow = control == QStyle::CC_SpinBox &&
                             (subControl == QStyle::SC_SpinBoxUp || subControl == QStyle::SC_SpinBoxDown);
    if (isSpinArrow && !platformRect.isEmpty() && hasThemeClass("QLineEdit"))
        return spinArrowRect(option, widget, subControl == QStyle::SC_SpinBoxUp);
    const bool isDateArrow = control == QStyle::CC_ComboBox && subControl == QStyle::SC_ComboBoxArrow &&
                             qobject_cast<const QAbstractSpinBox*>(widget);
    if (isDateArrow && hasThemeClass("QLineEdit")) {
        const QSize size(qMin(platformRect.width(), arrowWidth(option, widget)), platformRect.height());
        return QStyle::alignedRect(option->direction, Qt::AlignRight, size, platformRect);
    }
    const bool comboBoxText = control == QStyle::CC_ComboBox && subControl == QStyle::SC_ComboBoxEditField;
    const bool spinBoxText = control == QStyle::CC_SpinBox && subControl == QStyle::SC_SpinBoxEditField;
    if (!(comboBoxText || spinBoxText) || !hasThemeClass("QLineEdit"))
        return platformRect;

    const auto* box = qstyleoption_cast<const QStyleOptionComboBox*>(option);
    const bool plainText = box && !box->editable;
    const auto* spinBox = qstyleoption_cast<const QStyleOptionSpinBox*>(option);
    const bool hasArrows = !spinBox || spinBox->buttonSymbols != QAbstractSpinBox::NoButtons;
    const QStyle::SubControl arrow = comboBoxText ? QStyle::SC_ComboBoxArrow : QStyle::SC_SpinBoxUp;
    const int arrows =
        hasArrows ? frameWidth() + style->subControlRect(control, option, arrow, widget).width() : 0;
    const int room = roomBesideText(option, widget);
    const int left =
        qMin(fieldTextMargin(option->rect.size()) - (plainText ? ComboBoxTextMargin : LineEditMargin),
             qMax(roundEdge(), hasArrows ? room - arrows : room / 2));
    // One pixel more than the frame. At fractional scales, the editor would otherwise cover a part of it.
    const int edge = frameWidth() + 1;
    const QRect rect = option->rect.adjusted(left, edge, hasArrows ? -arrows : -left, -edge);
    return QStyle::visualRect(option->direction, option->rect, rect);
}

QSize StandardWidgets::sizeFromContents(QStyle::ContentsType type, const QStyleOption* option,
                                        const QSize& contentsSize, const QSize& platformSize,
                                        const QWidget* widget)
{
    const auto field = [&](int buttonWidth) {
        if (!hasThemeClass("QLineEdit"))
            return platformSize;
        QSize size(contentsSize.width() + 2 * fieldTextMargin(QSize()) + buttonWidth,
                   fieldHeight(contentsSize.height(), widget));
        size.rwidth() += 2 * (fieldTextMargin(size) - fieldTextMargin(QSize()));
        return size;
    };
    switch (type) {
    case QStyle::CT_LineEdit:
        // A box adds the rest to its editor's size.
        return isFramed(option) || !hasThemeClass("QLineEdit") ? field(0) : contentsSize;
    case QStyle::CT_ComboBox:
    case QStyle::CT_SpinBox:
        return field(scaled(ArrowWidth));
    case QStyle::CT_PushButton:
        return hasThemeClass("QPushButton") ? buttonSize(option, contentsSize, widget) : platformSize;
    case QStyle::CT_ToolButton:
        return hasThemeClass("QToolButton") ? toolButtonSize(option, contentsSize, widget) : platformSize;
    case QStyle::CT_CheckBox:
    case QStyle::CT_RadioButton:
        // The toolkit's own boxes calculate their margins themselves.
        if (!option || option->type != QStyleOption::SO_Button || !hasThemeClass("QCheckBox"))
            return platformSize;
        return QSize(platformSize.width() + 2 * choiceMargin(), qMax(platformSize.height(), scaled(24)));
    case QStyle::CT_MenuBarItem:
        // The platform's margins aren't scaled, so the difference is added.
        return platformSize + QSize(scaled(8) - 8, scaled(5) - 5);
    case QStyle::CT_Slider:
        return sliderSize(option, platformSize);
    case QStyle::CT_ItemViewItem:
        return platformSize + QSize(0, 2 * scaledHint("Item_Of_QAbstractItemView", "padding"));
    default:
        return platformSize;
    }
}
