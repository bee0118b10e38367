#include "ui/controls/NuvoRadioButton.h"

#include "ui/controls/CheckControl.h"
#include "ui/draw/KDrawHelperIndicator.h"
#include "ui/draw/KStyleOptionLiteCheckBox.h"

#include <QButtonGroup>
#include <QPainter>

class NuvoRadioButton::Private : public CheckControl
{
public:
    using CheckControl::CheckControl;
};

NuvoRadioButton::NuvoRadioButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : QRadioButton(parent)
    , d(std::make_unique<Private>(this, "NuvoRadioButton", sizeType, NuvoStyle::DefaultRadioButton))
{
    connect(&d->supports, &NuvoThemeSupports::sizeTypeChanged, this, &NuvoRadioButton::onSizeTypeChanged);
    connect(&d->supports, &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoRadioButton::onThemePropertiesRefresh);
    connect(&d->supports, &NuvoThemeSupports::fontScalingFactorChanged, this,
            &NuvoRadioButton::onFontScalingFactorChanged);
    connect(&d->supports, &NuvoThemeSupports::targetThemeMarginsChanged, this,
            &NuvoRadioButton::onThemeContentsMarginsChanged);
    connect(&d->supports, &NuvoThemeSupports::focusBorderStateChanged, this,
            &NuvoRadioButton::onFocusBorderStateChanged);
    connect(this, &QRadioButton::toggled, this, &NuvoRadioButton::onToggled);
}

NuvoRadioButton::NuvoRadioButton(const QString& text, QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoRadioButton(parent, sizeType)
{
    setText(text);
}

NuvoRadioButton::~NuvoRadioButton() = default;

NuvoThemeSupports* NuvoRadioButton::getThemeSupports() const
{
    return &d->supports;
}

bool NuvoRadioButton::applyThemeClass(const QString& themeClass, bool reapply)
{
    return d->supports.applyThemeClass(themeClass, reapply);
}

QString NuvoRadioButton::getThemeClassName() const
{
    return themeClassName();
}

QString NuvoRadioButton::themeClassName() const
{
    return d->supports.themeClassName();
}

NuvoThemeSupports::SizeType NuvoRadioButton::sizeType() const
{
    return d->supports.sizeType();
}

void NuvoRadioButton::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    d->supports.setSizeType(sizeType);
}

bool NuvoRadioButton::isThemeShapeEnabled() const
{
    return d->supports.needRefreshOnSkinChange();
}

void NuvoRadioButton::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

Qt::Alignment NuvoRadioButton::alignment() const
{
    return d->supports.alignment();
}

void NuvoRadioButton::setAlignment(Qt::Alignment alignment)
{
    d->setAlignment(alignment);
}

int NuvoRadioButton::spacing() const
{
    return d->supports.spacing();
}

void NuvoRadioButton::setSpacing(int spacing)
{
    d->setSpacing(spacing);
}

Qt::TextElideMode NuvoRadioButton::textElideMode() const
{
    return d->elideMode();
}

void NuvoRadioButton::setTextElideMode(Qt::TextElideMode mode)
{
    d->setElideMode(mode);
}

bool NuvoRadioButton::isMnemonicModeEnabled() const
{
    return d->mnemonicMode;
}

void NuvoRadioButton::setMnemonicModeEnabled(bool enabled)
{
    d->mnemonicMode = enabled;
}

bool NuvoRadioButton::isHighlightCheckEnabled() const
{
    return d->highlightCheck;
}

void NuvoRadioButton::setHighlightCheckEnabled(bool enabled)
{
    d->highlightCheck = enabled;
}

bool NuvoRadioButton::isFocusBorderEnabled() const
{
    return d->focusBorderEnabled;
}

void NuvoRadioButton::setFocusBorderEnabled(bool enabled)
{
    d->focusBorderEnabled = enabled;
}

bool NuvoRadioButton::isFocusBorderVisible() const
{
    return d->focusBorderVisible;
}

bool NuvoRadioButton::isGroupFocusExclusive() const
{
    return d->groupFocusExclusive;
}

void NuvoRadioButton::setGroupFocusExclusive(bool exclusive)
{
    d->groupFocusExclusive = exclusive;
}

int NuvoRadioButton::toggleAnimationDuration() const
{
    return d->toggleAnimationDuration;
}

void NuvoRadioButton::seToggleAnimationDuration(int duration)
{
    d->setToggleAnimationDuration(duration);
}

void NuvoRadioButton::setFocusBorderVisible(bool visible)
{
    d->setFocusBorderVisible(visible);
}

void NuvoRadioButton::initStyleOption(KStyleOptionLiteRadioButton* option) const
{
    QRadioButton::initStyleOption(option);
    d->initStyleOption(*option, themeClassName());
}

QSize NuvoRadioButton::sizeHint() const
{
    ensurePolished();
    KStyleOptionLiteRadioButton option;
    initStyleOption(&option);
    return d->sizeHint(QRadioButton::sizeHint(), option, 0);
}

bool NuvoRadioButton::hitButton(const QPoint& position) const
{
    KStyleOptionLiteRadioButton option;
    initStyleOption(&option);
    const QRect part = d->hitRect(option);
    return part.isValid() ? part.contains(position) : QRadioButton::hitButton(position);
}

void NuvoRadioButton::focusInEvent(QFocusEvent* event)
{
    if (group() && !d->groupFocusExclusive)
        QWidget::focusInEvent(event);
    else
        QAbstractButton::focusInEvent(event);
}

void NuvoRadioButton::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (d->supports.useQtStyle()) {
        QStyleOptionButton option;
        QRadioButton::initStyleOption(&option);
        style()->drawControl(QStyle::CE_RadioButton, &option, &painter, this);
        return;
    }
    KStyleOptionLiteRadioButton option;
    initStyleOption(&option);
    draw(&option, &painter);
}

void NuvoRadioButton::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    if (const auto* own = qstyleoption_cast<const KStyleOptionLiteRadioButton*>(option))
        draw(own, painter);
}

void NuvoRadioButton::draw(const KStyleOptionLiteRadioButton* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    const CheckControl::Parts parts = d->parts(*option);
    if (!parts.text.isEmpty())
        drawText(painter, option, parts.text);
    if (!parts.indicator.isEmpty())
        drawIcon(painter, option, parts.indicator);
    drawFocusBorder(option, painter);
}

void NuvoRadioButton::drawText(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                               const QRect& rect) const
{
    if (painter && option && rect.isValid())
        d->drawText(painter, *option, rect, d->supports.textFont());
}

void NuvoRadioButton::drawFocusBorder(const KStyleOptionLiteRadioButton* option, QPainter* painter) const
{
    if (painter && option)
        d->drawFocusBorder(painter, *option, *this);
}

QRect NuvoRadioButton::styledAdjustedFocusRect(const QRect& rect)
{
    return d->focusRect(rect, -1);
}

int NuvoRadioButton::styledAdjustedFocusBorderRadius(int radius) const
{
    if (!d->focusBorderEnabled)
        return 0;
    return text().isEmpty() ? d->focusRect(rect(), -1).width() / 2 : radius;
}

void NuvoRadioButton::drawIcon(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                               const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || CheckControl::drawOwnIcon(painter, *option, rect))
        return;
    const bool chosen = option->state & QStyle::State_On;
    const QPainterPath clip = CheckControl::revealedPart(*option, rect, &QPainterPath::addEllipse, 0.5);
    KDrawHelper::drawRadioBoxIcon(painter, rect, CheckControl::iconMode(*option),
                                  chosen ? QIcon::On : QIcon::Off, this, option->highlightCheck, clip);
}

void NuvoRadioButton::focusOutEvent(QFocusEvent* event)
{
    QRadioButton::focusOutEvent(event);
}

void NuvoRadioButton::mouseReleaseEvent(QMouseEvent* event)
{
    QRadioButton::mouseReleaseEvent(event);
}

void NuvoRadioButton::onSizeTypeChanged()
{
    d->updateFont();
    d->updateContentsMargins();
}

void NuvoRadioButton::onThemePropertiesRefresh()
{
    d->updateFont();
}

void NuvoRadioButton::onFontScalingFactorChanged()
{
    d->updateFont();
}

void NuvoRadioButton::onFocusBorderStateChanged(bool visible)
{
    d->setFocusBorderVisible(visible);
}

void NuvoRadioButton::onThemeContentsMarginsChanged(const QMargins&)
{
    adjustSize();
}

void NuvoRadioButton::onToggled(bool checked)
{
    d->reveal(checked, 0.2);
}

#include "moc_NuvoRadioButton.cpp"
