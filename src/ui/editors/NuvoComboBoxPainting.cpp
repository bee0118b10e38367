/*
 * Paints the closed box either through the current Qt style or with the theme. Both ways begin
 * with a style option: initStyleOption collects the state, the rectangles, the colours and the
 * icons in it, and the draw methods mostly just read it. The themed way then paints layer upon
 * layer, from the background to the focus border. A part that is switched off leaves a null icon
 * or a cleared flag in the option, and its draw method returns early.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/kuiopt.h"
#include "ui/editors/EditorFrame.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

const char* const ArrowIconName =
    "combobox_fill_arrow_s_16;combobox_fill_arrow_s_16;combobox_fill_arrow_s_16_uneditable_click;"
    "combobox_fill_arrow_s_16_disable";
const char* const CleanArrowIconName =
    "clean_combobox_fill_arrow_s_16;clean_combobox_fill_arrow_s_16;clean_combobox_fill_arrow_s_16;"
    "clean_combobox_fill_arrow_s_16_disable";

} // namespace

void NuvoComboBox::Private::updateArrowIcon()
{
    // An icon set from outside stays; only the default one is loaded again.
    if (!hasOwnArrowIcon)
        arrowIcon = loadIcon(QLatin1String(ArrowIconName));
}

QIcon NuvoComboBox::arrowIcon() const
{
    // The clean surface has its own arrow, which is used even if the box was given another icon.
    return d->supports.getCleanSurfaceFlag() ? loadIcon(QLatin1String(CleanArrowIconName)) : d->arrowIcon;
}

// Tries the name with the prefix first, then without it, then the usual colour. With the prefix
// "warning-" and the name "border", that is "warning-border", then "border", then the fallback.
// The name also depends on the state, so the state, the theme class and the prefix must be set in
// the option before this is called.
QColor NuvoComboBox::Private::themeColor(const KStyleOptionLiteComboBox& option, const QString& property,
                                         const QColor& usual) const
{
    const QString name = attachPropState(property, &option);
    // The invalid default shows that the theme has no such colour; passing the usual one here
    // would hide the entry without the prefix.
    const QColor color = option.propPrefix.isEmpty()
                             ? QColor()
                             : getColorFromTheme(option.themeClass, option.propPrefix + name, QColor());
    return color.isValid() ? color : getColorFromTheme(option.themeClass, name, usual);
}

void NuvoComboBox::initStyleOption(KStyleOptionLiteComboBox& option) const
{
    option.initFrom(this);
    option.editable = d->editor != nullptr;
    option.frame = d->frame;
    option.state.setFlag(QStyle::State_HasFocus, hasFocus());
    option.textVisible = d->isTextVisible;
    const bool isOpen = d->isPopupVisible();
    // An open box looks pressed. State_On also tells drawArrow that the popup is open.
    if (isOpen)
        option.state |= QStyle::State_Sunken | QStyle::State_On;

    if (d->supports.useQtStyle()) {
        // Other styles only know Qt's own type.
        option.type = QStyleOption::SO_ComboBox;
        option.subControls = QStyle::SC_All;
        // A pressed arrow is the only active part; a hovered one just adds the hover state to the
        // box.
        if (d->arrowState == QStyle::State_Sunken) {
            option.activeSubControls = QStyle::SC_ComboBoxArrow;
            option.state |= QStyle::State_Sunken;
        } else if (d->arrowState == QStyle::State_MouseOver) {
            option.state |= QStyle::State_MouseOver;
        } else {
            option.activeSubControls = QStyle::SC_All;
        }
        if (d->current.isValid()) {
            option.currentText = currentText();
            if (d->isIconVisible)
                option.currentIcon = itemIcon(currentIndex());
        }
        option.iconSize = d->iconSize;
        // The style computes these rectangles from the option, so the frame, the editable flag and
        // the state have to be filled in before. The themed fields further down are left at their
        // defaults for this look.
        option.arrowAreaRect =
            style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxArrow);
        option.editRect = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField);
        return;
    }

    if (d->arrowState == QStyle::State_Sunken)
        option.state |= QStyle::State_Sunken;
    d->supports.assignStyleOptionState(option.state);
    // A box without an editor doesn't look focused unless it was told to show its focus.
    if (!d->editor && !d->showsFocus)
        option.state &= ~QStyle::State_HasFocus;
    option.themeClass = themeClassName();
    // The warning takes precedence: a box that has a warning and no editor uses "warning-".
    if (d->warning)
        option.propPrefix = QStringLiteral("warning-");
    else if (!d->editor)
        option.propPrefix = QStringLiteral("uneditable-");
    // Only now are the state, the class and the prefix complete, as themeColor needs them.
    option.backgroundColor = d->themeColor(option, QStringLiteral("background"), Qt::white);
    option.borderColor = d->themeColor(option, QStringLiteral("border"), QColor(215, 217, 222));
    option.textColor = d->themeColor(option, QStringLiteral("text"), QColor(54, 66, 90));
    option.borderRadius = actualBorderRadius();
    option.borderWidth = scaledHint(option.themeClass, option.propPrefix + "borderWidth", 1);
    option.borderWrapType = getHintFromTheme(option.themeClass, option.propPrefix + "borderWrapType", 1);

    // Without an arrow the icon stays null, which makes drawArrow skip the whole area, its
    // background included.
    if (d->isArrowVisible) {
        option.arrowAreaRect = d->mirrored(d->subControlRect(QStyle::SC_ComboBoxArrow));
        option.arrowRect = kuiopt::calcCenterRect(option.arrowAreaRect, actualArrowSize());
        option.arrowIcon = arrowIcon();
        option.customArrowIcon = d->hasOwnArrowIcon;
        option.arrowThemeClass =
            resolvePartThemeClass(this, QStringLiteral("_Arrow"), d->supports.getCleanSurfaceFlag());
    }
    if (d->isIconVisible) {
        option.itemIcon = itemIcon(currentIndex());
        option.iconRect = d->mirrored(d->iconRect());
    }
    option.editRect = d->mirrored(d->subControlRect(QStyle::SC_ComboBoxEditField));
    option.font = font();
    const QRect field = option.editRect;
    const int height = qMin(option.fontMetrics.height(), field.height());
    // Centres the line in the field and puts an odd pixel above it: a field of 24 and a font of 17
    // give (24 + 1 - 17) / 2 = 4 pixels above and 3 below. A font taller than the field was cut to
    // the field's height and starts at its top.
    const int top = field.y() + qMax(0, (field.height() + 1 - height) / 2);
    // Two pixels stay free on each side, so a field 100 wide leaves 96 for the text.
    option.textRect = QRect(field.x() + 2, top, field.width() - 4, height);
    option.currentText = currentText();
    option.editorVisible = d->editor && d->editor->isVisible();
    option.editorFocused = d->editor && d->editor->hasEditFocus();
}

void NuvoComboBox::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    const KStyleOptionLiteComboBox option = d->filledOption();
    if (!d->supports.useQtStyle()) {
        draw(&painter, &option);
        return;
    }
    style()->drawComplexControl(QStyle::CC_ComboBox, &option, &painter, this);
    // The complex control covers only the frame and the arrow; the icon and the text are a control
    // of their own in Qt.
    style()->drawControl(QStyle::CE_ComboBoxLabel, &option, &painter, this);
}

void NuvoComboBox::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for an option of another type, and then nothing is painted.
    if (const auto* const own = qstyleoption_cast<const KStyleOptionLiteComboBox*>(option); own && painter)
        draw(painter, own);
}

// The order matters: the background fills the whole box, so it has to come first, and the focus
// border comes last so that nothing covers it.
void NuvoComboBox::draw(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    if (!painter || !option)
        return;
    drawBackground(painter, option);
    drawIcon(painter, option);
    drawText(painter, option);
    drawArrow(painter, option);
    drawFocusBorder(painter, option);
}

void NuvoComboBox::drawBackground(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    if (!painter || !option)
        return;
    const EditorFrame::Shape shape = {AllCorners, option->borderRadius, option->frame};
    EditorFrame::drawInnerShadow(painter, *option, option->themeClass, shape, 1, 0, option->propPrefix);

    KDrawBackGroundExArgs look = EditorFrame::face(option->themeClass, shape, false);
    // A box without a frame keeps the border mode that EditorFrame chose.
    if (option->frame)
        look.borderMode = option->borderWrapType;
    look.propPrefix = option->propPrefix;
    // The focus must be visible also while the mouse is over the box.
    KStyleOptionLiteComboBox face = *option;
    if (option->editable && option->state & QStyle::State_HasFocus)
        face.state &= ~QStyle::State_MouseOver;
    drawBackGround(painter, option->rect, option->themeClass, &face, look);
}

void NuvoComboBox::drawIcon(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    if (!painter || !option || option->itemIcon.isNull())
        return;
    const bool isEnabled = option->state & QStyle::State_Enabled;
    option->itemIcon.paint(painter, option->iconRect, Qt::AlignCenter,
                           isEnabled ? QIcon::Normal : QIcon::Disabled);
}

void NuvoComboBox::drawText(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    // A visible editor shows the text itself; painting it here too would put it there twice.
    if (!painter || !option || !option->textVisible || option->editorVisible)
        return;
    painter->save();
    painter->setPen(option->textColor);
    painter->setFont(option->font);
    // The text is shortened to the same width it is painted in, so a long one ends in an ellipsis
    // instead of being cut off.
    const QString text =
        QFontMetrics(option->font).elidedText(option->currentText, Qt::ElideRight, option->textRect.width());
    painter->drawText(option->textRect,
                      int(QStyle::visualAlignment(option->direction, Qt::AlignLeft | Qt::AlignVCenter)) |
                          Qt::TextSingleLine,
                      text);
    painter->restore();
}

void NuvoComboBox::drawArrow(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    if (!painter || !option || option->arrowIcon.isNull())
        return;
    QStyleOption arrow = *option;
    // The state in the option is that of the whole box. The arrow lights up only while the mouse
    // is over the arrow itself.
    if (!d->isArrowHovered)
        arrow.state &= ~QStyle::State_MouseOver;

    KDrawBackGroundExArgs look;
    look.roundFlags = option->direction == Qt::RightToLeft ? 5 : 10;
    look.radius = option->borderRadius;
    look.propPrefix = option->propPrefix;
    // Without a theme class the colours are given here. They are nearly black with a low alpha, so
    // they darken what is below: 0x0D is 13 of 255, about 5 %, under the mouse, and 0x1D is 29 of
    // 255, about 11 %, when pressed.
    if (option->arrowThemeClass.isEmpty()) {
        KDrawBackGroundColorArgs& colors = look.colorArgs;
        colors.useColorArgs = true;
        colors.bgNormal = colors.bgDisabled = Qt::transparent;
        colors.bgHover = QColor::fromRgba(0x0D0D0D0D);
        colors.bgDown = QColor::fromRgba(0x1D0D0D0D);
        colors.renderHints = 1;
        colors.roundFlags = look.roundFlags;
        colors.radius = option->borderRadius;
    }
    drawBackGround(painter, option->arrowAreaRect, option->arrowThemeClass, &arrow, look);

    const bool isOpen = arrow.state & QStyle::State_On;
    // An icon can be non-null and still have no picture. Unless it was set from outside, such an
    // icon is replaced by the arrow of the style at the end.
    if (option->customArrowIcon || hasPicture(option->arrowIcon)) {
        // Open comes before disabled: an open box uses the selected picture even if it isn't
        // enabled.
        QIcon::Mode mode = isOpen ? QIcon::Selected : QIcon::Normal;
        if (!isOpen && !(arrow.state & QStyle::State_Enabled))
            mode = QIcon::Disabled;
        option->arrowIcon.paint(painter, option->arrowRect, Qt::AlignCenter, mode);
        return;
    }
    QStyleOption indicator;
    indicator.initFrom(this);
    indicator.rect = option->arrowRect;
    style()->drawPrimitive(isOpen ? QStyle::PE_IndicatorArrowUp : QStyle::PE_IndicatorArrowDown, &indicator,
                           painter, this);
}

void NuvoComboBox::drawFocusBorder(QPainter* painter, const KStyleOptionLiteComboBox* option) const
{
    // A box with an editor gets no border here; its focus reaches the theme through the state in
    // drawBackground.
    if (painter && option && !d->editor && d->showsFocus)
        KDrawHelper::drawFocusBorder(painter, option->rect, option->themeClass, option, AllCorners,
                                     option->borderRadius);
}
