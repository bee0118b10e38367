/*
 * Gives Qt's check box and radio button a themed look and extra settings. The state behind these
 * settings is held by one CheckControl and the theme supports that it refers to, so the setters
 * and change hooks mostly forward to them. Painting, hit testing and the focus margins each fill a
 * new KStyleOptionLiteCheckBox through the virtual initStyleOption(), so a subclass that extends
 * it affects all three alike. draw() then asks the control for the rectangles of the text and the
 * indicator, and leaves painting the indicator to the subclass.
 */
#include "ui/controls/CheckControlButton.h"

#include "ui/controls/CheckControl.h"
#include "ui/draw/style/KStyleOptionLiteCheckBox.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QPainter>
#include <QRadioButton>

namespace {

// The overloads pick the style element from the static type of the button pointer. The pointer
// itself isn't read.
constexpr QStyle::ControlElement elementOf(const QCheckBox*)
{
    return QStyle::CE_CheckBox;
}

constexpr QStyle::ControlElement elementOf(const QRadioButton*)
{
    return QStyle::CE_RadioButton;
}

} // namespace

// The base class has to be built first, since the control is given the theme supports that
// getThemeSupports() returns, which must not be null here. The control receives `this` before the
// subclass is constructed, so virtual calls from its constructor wouldn't reach the subclass.
template<class QtButton>
CheckControlButton<QtButton>::CheckControlButton(QWidget* parent, const QString& themeClass,
                                                 NuvoThemeSupports::SizeType sizeType, int marginsMetric)
    : ThemedWidget<QtButton>(parent, themeClass, sizeType)
    , m_control(std::make_unique<CheckControl>(this, *this->getThemeSupports(),
                                               NuvoStyle::KMargnsMetric(marginsMetric)))
{}

// Defined here because the header only declares CheckControl, and std::unique_ptr needs the
// complete type to delete it.
template<class QtButton>
CheckControlButton<QtButton>::~CheckControlButton() = default;

template<class QtButton>
NuvoThemeSupports::SizeType CheckControlButton<QtButton>::sizeType() const
{
    return m_control->supports.sizeType();
}

template<class QtButton>
void CheckControlButton<QtButton>::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    m_control->supports.setSizeType(sizeType);
}

template<class QtButton>
void CheckControlButton<QtButton>::setFont(const QFont& font)
{
    m_control->supports.setExplicitTextFont(font);
}

template<class QtButton>
bool CheckControlButton<QtButton>::isThemeShapeEnabled() const
{
    // There is no separate flag for the shape: it is the same setting as the refresh on a skin
    // change.
    return m_control->supports.needRefreshOnSkinChange();
}

template<class QtButton>
void CheckControlButton<QtButton>::setThemeShapeEnabled(bool enabled)
{
    m_control->supports.setRefreshOnSkinChange(enabled);
}

template<class QtButton>
Qt::Alignment CheckControlButton<QtButton>::alignment() const
{
    return m_control->supports.alignment();
}

template<class QtButton>
void CheckControlButton<QtButton>::setAlignment(Qt::Alignment alignment)
{
    m_control->setAlignment(alignment);
}

template<class QtButton>
int CheckControlButton<QtButton>::spacing() const
{
    return m_control->supports.spacing();
}

template<class QtButton>
void CheckControlButton<QtButton>::setSpacing(int spacing)
{
    m_control->setSpacing(spacing);
}

template<class QtButton>
Qt::TextElideMode CheckControlButton<QtButton>::textElideMode() const
{
    return m_control->elideMode();
}

template<class QtButton>
void CheckControlButton<QtButton>::setTextElideMode(Qt::TextElideMode mode)
{
    m_control->setElideMode(mode);
}

template<class QtButton>
bool CheckControlButton<QtButton>::isMnemonicModeEnabled() const
{
    return m_control->mnemonicMode;
}

template<class QtButton>
void CheckControlButton<QtButton>::setMnemonicModeEnabled(bool enabled)
{
    m_control->mnemonicMode = enabled;
}

template<class QtButton>
bool CheckControlButton<QtButton>::isHighlightCheckEnabled() const
{
    return m_control->highlightCheck;
}

template<class QtButton>
void CheckControlButton<QtButton>::setHighlightCheckEnabled(bool enabled)
{
    m_control->highlightCheck = enabled;
}

template<class QtButton>
bool CheckControlButton<QtButton>::isFocusBorderEnabled() const
{
    return m_control->focusBorderEnabled;
}

template<class QtButton>
void CheckControlButton<QtButton>::setFocusBorderEnabled(bool enabled)
{
    m_control->focusBorderEnabled = enabled;
}

template<class QtButton>
bool CheckControlButton<QtButton>::isFocusBorderVisible() const
{
    return m_control->focusBorderVisible;
}

template<class QtButton>
void CheckControlButton<QtButton>::setFocusBorderVisible(bool visible)
{
    m_control->setFocusBorderVisible(visible);
}

template<class QtButton>
bool CheckControlButton<QtButton>::isGroupFocusExclusive() const
{
    return m_control->groupFocusExclusive;
}

template<class QtButton>
void CheckControlButton<QtButton>::setGroupFocusExclusive(bool exclusive)
{
    m_control->groupFocusExclusive = exclusive;
}

template<class QtButton>
int CheckControlButton<QtButton>::toggleAnimationDuration() const
{
    return m_control->toggleAnimationDuration;
}

template<class QtButton>
void CheckControlButton<QtButton>::seToggleAnimationDuration(int duration)
{
    m_control->setToggleAnimationDuration(duration);
}

template<class QtButton>
void CheckControlButton<QtButton>::setContentsMargins(const QMargins& margins)
{
    // The flag is cleared before the margins are set, because Qt's setter can send a
    // ContentsRectChange event at once, and its receivers should already find the margins marked
    // as custom.
    m_control->supports.setUsingDefaultContentsMargins(false);
    QtButton::setContentsMargins(margins);
}

template<class QtButton>
void CheckControlButton<QtButton>::setContentsMargins(int left, int top, int right, int bottom)
{
    // Goes through the other overload so that the default margins are switched off here too.
    // Neither function is virtual in QWidget, so this takes effect only for calls through the
    // button's own type.
    setContentsMargins(QMargins(left, top, right, bottom));
}

template<class QtButton>
QMargins CheckControlButton<QtButton>::getFocusBorderMargins() const
{
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    return m_control->focusBorderMargins(&option);
}

template<class QtButton>
void CheckControlButton<QtButton>::initStyleOption(KStyleOptionLiteCheckBox* option) const
{
    // Qt's fields are filled in first, so the control can build on them or replace them.
    QtButton::initStyleOption(option);
    m_control->initStyleOption(*option, this->themeClassName());
}

template<class QtButton>
bool CheckControlButton<QtButton>::hitButton(const QPoint& position) const
{
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    // A valid rectangle from the control decides alone: one of 20 x 20 at the origin accepts (19,
    // 19) but not (20, 20). An invalid one, such as a default QRect, leaves the decision to Qt.
    const QRect part = m_control->hitRect(option);
    return part.isValid() ? part.contains(position) : QtButton::hitButton(position);
}

template<class QtButton>
void CheckControlButton<QtButton>::focusInEvent(QFocusEvent* event)
{
    // QAbstractButton's handler takes the Tab focus away from the other checkable buttons of the
    // group. Calling QWidget's handler directly skips that step, so Tab can still reach each of
    // them. Buttons without a QButtonGroup keep Qt's behaviour.
    if (this->group() && !m_control->groupFocusExclusive)
        QWidget::focusInEvent(event);
    else
        QAbstractButton::focusInEvent(event);
}

template<class QtButton>
void CheckControlButton<QtButton>::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    // The button's direction can differ from the application's, and the painter uses its own
    // direction when it aligns text.
    painter.setLayoutDirection(this->layoutDirection());
    // With the Qt style, a plain QStyleOptionButton is enough. This path returns before draw(), so
    // the subclass's indicator and the themed focus border aren't painted.
    if (m_control->supports.useQtStyle()) {
        QStyleOptionButton option;
        QtButton::initStyleOption(&option);
        this->style()->drawControl(elementOf(this), &option, &painter, this);
        return;
    }
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    draw(&option, &painter);
}

template<class QtButton>
void CheckControlButton<QtButton>::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for a null option or one of another type, and then nothing is drawn.
    if (const auto* own = qstyleoption_cast<const KStyleOptionLiteCheckBox*>(option))
        draw(own, painter);
}

template<class QtButton>
void CheckControlButton<QtButton>::draw(const KStyleOptionLiteCheckBox* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    // Empty rectangles are skipped, so a button without text draws just its indicator. The focus
    // border comes last and thus lies on top of both.
    const CheckControl::Parts parts = m_control->parts(*option);
    if (!parts.text.isEmpty())
        drawText(painter, option, parts.text);
    if (!parts.indicator.isEmpty())
        drawIcon(painter, option, parts.indicator);
    drawFocusBorder(option, painter);
}

template<class QtButton>
void CheckControlButton<QtButton>::drawText(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                                            const QRect& rect) const
{
    // The checks are repeated because subclasses can call this directly. The font comes from the
    // option rather than the button, so a caller of styledDraw() can supply its own.
    if (painter && option && rect.isValid())
        m_control->drawText(painter, *option, rect, option->font);
}

template<class QtButton>
void CheckControlButton<QtButton>::drawFocusBorder(const KStyleOptionLiteCheckBox* option,
                                                   QPainter* painter) const
{
    if (painter && option)
        m_control->drawFocusBorder(painter, *option, *this);
}

template<class QtButton>
void CheckControlButton<QtButton>::onSizeTypeChanged()
{
    // A new size type affects both the font and the margins, whereas a theme refresh or a new
    // scaling factor updates only the font.
    m_control->updateFont();
    m_control->updateContentsMargins();
}

template<class QtButton>
void CheckControlButton<QtButton>::onThemePropertiesRefresh()
{
    m_control->updateFont();
}

template<class QtButton>
void CheckControlButton<QtButton>::onFontScalingFactorChanged()
{
    m_control->updateFont();
}

template<class QtButton>
void CheckControlButton<QtButton>::onFocusBorderStateChanged(bool visible)
{
    m_control->setFocusBorderVisible(visible);
}

template<class QtButton>
void CheckControlButton<QtButton>::onThemeContentsMarginsChanged(const QMargins&)
{
    // The margins passed in aren't needed, since adjustSize() takes the new size from sizeHint().
    this->adjustSize();
}

// The member functions are defined in this file, so other files can link only to these two
// instantiations. Another button type needs a line here and its own elementOf() overload.
template class CheckControlButton<QCheckBox>;
template class CheckControlButton<QRadioButton>;
