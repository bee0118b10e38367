#include "ui/controls/NuvoCheckBox.h"

#include "ui/controls/CheckControl.h"
#include "ui/draw/KDrawHelperIndicator.h"
#include "ui/draw/KStyleOptionLiteCheckBox.h"

#include <QButtonGroup>
#include <QPainter>

class NuvoCheckBox::Private : public CheckControl
{
public:
    using CheckControl::CheckControl;

    QIcon checkStateIcon;
};

NuvoCheckBox::NuvoCheckBox(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : QCheckBox(parent)
    , d(std::make_unique<Private>(this, "NuvoCheckBox", sizeType, NuvoStyle::DefaultCheckBox))
{
    connect(&d->supports, &NuvoThemeSupports::sizeTypeChanged, this, &NuvoCheckBox::onSizeTypeChanged);
    connect(&d->supports, &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoCheckBox::onThemePropertiesRefresh);
    connect(&d->supports, &NuvoThemeSupports::fontScalingFactorChanged, this,
            &NuvoCheckBox::onFontScalingFactorChanged);
    connect(&d->supports, &NuvoThemeSupports::targetThemeMarginsChanged, this,
            &NuvoCheckBox::onThemeContentsMarginsChanged);
    connect(&d->supports, &NuvoThemeSupports::focusBorderStateChanged, this,
            &NuvoCheckBox::onFocusBorderStateChanged);
    connect(this, &QCheckBox::stateChanged, this, &NuvoCheckBox::onToggleStateChanged);
}

NuvoCheckBox::~NuvoCheckBox() = default;

NuvoThemeSupports* NuvoCheckBox::getThemeSupports() const
{
    return &d->supports;
}

bool NuvoCheckBox::applyThemeClass(const QString& themeClass, bool reapply)
{
    return d->supports.applyThemeClass(themeClass, reapply);
}

QString NuvoCheckBox::getThemeClassName() const
{
    return themeClassName();
}

QString NuvoCheckBox::themeClassName() const
{
    return d->supports.themeClassName();
}

NuvoThemeSupports::SizeType NuvoCheckBox::sizeType() const
{
    return d->supports.sizeType();
}

void NuvoCheckBox::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    d->supports.setSizeType(sizeType);
}

bool NuvoCheckBox::isThemeShapeEnabled() const
{
    return d->supports.needRefreshOnSkinChange();
}

void NuvoCheckBox::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

Qt::Alignment NuvoCheckBox::alignment() const
{
    return d->supports.alignment();
}

void NuvoCheckBox::setAlignment(Qt::Alignment alignment)
{
    d->setAlignment(alignment);
}

int NuvoCheckBox::spacing() const
{
    return d->supports.spacing();
}

void NuvoCheckBox::setSpacing(int spacing)
{
    d->setSpacing(spacing);
}

Qt::TextElideMode NuvoCheckBox::textElideMode() const
{
    return d->elideMode();
}

void NuvoCheckBox::setTextElideMode(Qt::TextElideMode mode)
{
    d->setElideMode(mode);
}

bool NuvoCheckBox::isMnemonicModeEnabled() const
{
    return d->mnemonicMode;
}

void NuvoCheckBox::setMnemonicModeEnabled(bool enabled)
{
    d->mnemonicMode = enabled;
}

bool NuvoCheckBox::isHighlightCheckEnabled() const
{
    return d->highlightCheck;
}

void NuvoCheckBox::setHighlightCheckEnabled(bool enabled)
{
    d->highlightCheck = enabled;
}

bool NuvoCheckBox::isFocusBorderEnabled() const
{
    return d->focusBorderEnabled;
}

void NuvoCheckBox::setFocusBorderEnabled(bool enabled)
{
    d->focusBorderEnabled = enabled;
}

bool NuvoCheckBox::isFocusBorderVisible() const
{
    return d->focusBorderVisible;
}

bool NuvoCheckBox::isGroupFocusExclusive() const
{
    return d->groupFocusExclusive;
}

void NuvoCheckBox::setGroupFocusExclusive(bool exclusive)
{
    d->groupFocusExclusive = exclusive;
}

int NuvoCheckBox::toggleAnimationDuration() const
{
    return d->toggleAnimationDuration;
}

void NuvoCheckBox::seToggleAnimationDuration(int duration)
{
    d->setToggleAnimationDuration(duration);
}

void NuvoCheckBox::setCheckStateIcon(const QIcon& icon)
{
    d->checkStateIcon = icon;
    update();
}

void NuvoCheckBox::setContentsMargins(const QMargins& margins)
{
    d->supports.setUsingDefaultContentsMargins(false);
    QCheckBox::setContentsMargins(margins);
}

void NuvoCheckBox::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

QMargins NuvoCheckBox::getFocusBorderMargins() const
{
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    return d->focusBorderMargins(&option);
}

void NuvoCheckBox::initStyleOption(KStyleOptionLiteCheckBox* option) const
{
    QCheckBox::initStyleOption(option);
    d->initStyleOption(*option, themeClassName());
}

QSize NuvoCheckBox::sizeHint() const
{
    ensurePolished();
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    return d->sizeHint(QCheckBox::sizeHint(), option,
                       style()->pixelMetric(QStyle::PixelMetric(QStyle::PM_CustomBase + 43), &option, this));
}

bool NuvoCheckBox::hitButton(const QPoint& position) const
{
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    const QRect part = d->hitRect(option);
    return part.isValid() ? part.contains(position) : QCheckBox::hitButton(position);
}

void NuvoCheckBox::focusInEvent(QFocusEvent* event)
{
    if (group() && !d->groupFocusExclusive)
        QWidget::focusInEvent(event);
    else
        QAbstractButton::focusInEvent(event);
}

void NuvoCheckBox::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (d->supports.useQtStyle()) {
        QStyleOptionButton option;
        QCheckBox::initStyleOption(&option);
        style()->drawControl(QStyle::CE_CheckBox, &option, &painter, this);
        return;
    }
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    draw(&option, &painter);
}

void NuvoCheckBox::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    if (const auto* own = qstyleoption_cast<const KStyleOptionLiteCheckBox*>(option))
        draw(own, painter);
}

void NuvoCheckBox::draw(const KStyleOptionLiteCheckBox* option, QPainter* painter) const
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

void NuvoCheckBox::drawText(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                            const QRect& rect) const
{
    if (painter && option && rect.isValid())
        d->drawText(painter, *option, rect, option->font);
}

void NuvoCheckBox::drawFocusBorder(const KStyleOptionLiteCheckBox* option, QPainter* painter) const
{
    if (painter && option)
        d->drawFocusBorder(painter, *option, *this);
}

QRect NuvoCheckBox::styledAdjustedFocusRect(const QRect& rect)
{
    return d->focusRect(rect, 2);
}

int NuvoCheckBox::styledAdjustedFocusBorderRadius(int radius) const
{
    if (!d->focusBorderEnabled)
        return 0;
    return text().isEmpty() ? int(NuvoStyle::dpiScaled(6)) : radius;
}

void NuvoCheckBox::drawIcon(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                            const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || CheckControl::drawOwnIcon(painter, *option, rect))
        return;
    Qt::CheckState state = Qt::Unchecked;
    if (option->state & QStyle::State_NoChange)
        state = Qt::PartiallyChecked;
    else if (option->state & QStyle::State_On)
        state = Qt::Checked;

    const QPainterPath clip = CheckControl::revealedPart(*option, rect, &QPainterPath::addRect, 2.0 / 3.0);
    KDrawHelper::drawCheckBoxIcon(painter, rect, CheckControl::iconMode(*option), state, this,
                                  option->highlightCheck, clip, clip.isEmpty() ? d->checkStateIcon : QIcon());
}

void NuvoCheckBox::onSizeTypeChanged()
{
    d->updateFont();
    d->updateContentsMargins();
}

void NuvoCheckBox::onThemePropertiesRefresh()
{
    d->updateFont();
}

void NuvoCheckBox::onFontScalingFactorChanged()
{
    d->updateFont();
}

void NuvoCheckBox::onFocusBorderStateChanged(bool visible)
{
    d->setFocusBorderVisible(visible);
}

void NuvoCheckBox::onThemeContentsMarginsChanged(const QMargins&)
{
    adjustSize();
}

void NuvoCheckBox::onToggleStateChanged(int state)
{
    d->reveal(state != Qt::Unchecked, 0.1);
}

#include "moc_NuvoCheckBox.cpp"
