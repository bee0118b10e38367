#include "ui/controls/NuvoProgressWidgetPrivate.h"
#include "ui/draw/style/KStyleOptionLiteProgress.h"

#include <QAccessible>

#include <cmath>
#include <limits>

namespace {

// Converts a speed per second, which is in percent if it is above 1, to a share per millisecond.
double perMillisecond(double speed)
{
    return speed > 1 ? speed / 1000 / 100 : speed / 1000;
}

} // namespace

NuvoProgressWidget::Private::Private(NuvoProgressWidget* widget)
    : q(widget)
    , supports(*widget->getThemeSupports())
{
    displayEnd.setSingleShot(true);
}

NuvoProgressWidget::NuvoProgressWidget(QWidget* parent, bool)
    : ThemedWidget(parent)
    , d(std::make_unique<Private>(this))
{
    setContentsMargins(0, 0, 0, 0);
    setFocusPolicy(Qt::NoFocus);
    connect(&d->animation, &QPropertyAnimation::finished, this, &NuvoProgressWidget::onProgressingAnimFinish);
    connect(&d->displayEnd, &QTimer::timeout, this, &NuvoProgressWidget::displayEnded);
    Private::tellScreenReaders();
}

NuvoProgressWidget::~NuvoProgressWidget() = default;

const NuvoThemeSupports* NuvoProgressWidget::constThemeSupports() const
{
    return &d->supports;
}

void NuvoProgressWidget::setFont(const QFont& font)
{
    d->supports.setUseExplicitTextFont(true);
    QWidget::setFont(font);
}

void NuvoProgressWidget::onThemePropertiesRefreshed()
{
    if (!d->supports.usingExplicitTextFont())
        QWidget::setFont(d->supports.textFont(font()));
    update();
}

// Derived classes may report other numbers than those stored here.

int NuvoProgressWidget::value() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    return option.value;
}

int NuvoProgressWidget::minimum() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    return option.minimum;
}

int NuvoProgressWidget::maximum() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    return option.maximum;
}

int NuvoProgressWidget::valueRange() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    const qint64 range = qAbs(qint64(option.maximum) - option.minimum);
    return int(qMin(range, qint64(std::numeric_limits<int>::max())));
}

double NuvoProgressWidget::percentageValue() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    return getPercentage(&option);
}

double NuvoProgressWidget::getPercentage(const KStyleOptionLiteProgress* option) const
{
    if (!option)
        return 0;
    const double low = qMin(option->minimum, option->maximum);
    const double high = qMax(option->minimum, option->maximum);
    return low < high ? (qBound(low, double(option->value), high) - low) / (high - low) : 0;
}

void NuvoProgressWidget::setPercentageValue(double percentage)
{
    if (!(percentage >= 0))
        return;
    if (percentage > 1)
        percentage /= 100;
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    const double low = option.minimum;
    const double high = option.maximum;
    const double value = qBound(qMin(low, high), std::abs(high - low) * percentage + low, qMax(low, high));
    // 0.29 of 100 is slightly less than 29.
    const double whole = std::round(value);
    assignValue(int(std::abs(value - whole) < 1e-6 ? whole : value), false);
}

int NuvoProgressWidget::percentageIntValue() const
{
    return int(percentageValue() * 100 + 0.5);
}

void NuvoProgressWidget::setPercentageIntValue(int percentage)
{
    setPercentageValue(qBound(0, percentage, 100) / 100.0);
}

bool NuvoProgressWidget::isWaiting() const
{
    return qFuzzyIsNull(percentageValue());
}

void NuvoProgressWidget::setMinimum(int minimum)
{
    setRange(minimum, maximum());
}

void NuvoProgressWidget::setMaximum(int maximum)
{
    setRange(minimum(), maximum);
}

void NuvoProgressWidget::setRange(int minimum, int maximum)
{
    const int low = qMin(minimum, maximum);
    const int high = qMax(minimum, maximum);
    const int value = qBound(low, d->value, high);
    if (low == d->minimum && high == d->maximum && value == d->value)
        return;
    d->minimum = low;
    d->maximum = high;
    d->value = value;
    d->showValue();
    if (d->isTextVisible)
        makeRoom();
}

void NuvoProgressWidget::setValue(int value)
{
    assignValue(value, false);
}

void NuvoProgressWidget::reset()
{
    if (d->value == d->minimum)
        return;
    d->value = d->minimum;
    d->showValue();
}

void NuvoProgressWidget::assignValue(int value, bool force)
{
    const int before = d->value;
    d->value = qBound(d->minimum, value, d->maximum);
    const bool hasChanged = d->value != before;
    if (hasChanged && before <= d->minimum && isRoaming())
        stopWaiting(false);
    else if (hasChanged || force)
        d->follow();
    if (!hasChanged)
        return;
    QAccessibleValueChangeEvent event(this, d->value);
    QAccessible::updateAccessibility(&event);
    Q_EMIT valueChanged(d->value);
}

NuvoProgressWidget::ProgressAnimation NuvoProgressWidget::progressingAnimation() const
{
    return d->progressingAnimation;
}

void NuvoProgressWidget::setProgressingAnimation(ProgressAnimation animation)
{
    d->set(d->progressingAnimation, animation);
}

NuvoProgressWidget::WaitingAnimation NuvoProgressWidget::waitingAnimation() const
{
    return d->waitingAnimation;
}

void NuvoProgressWidget::setWaitingAnimation(WaitingAnimation animation)
{
    if (!d->set(d->waitingAnimation, animation))
        return;
    if (animation != WA_None)
        d->waitAgain();
    else if (d->roamingState != RS_None)
        stopWaiting(true);
}

bool NuvoProgressWidget::isWaitingTailStyle() const
{
    return d->hasTailStyle;
}

void NuvoProgressWidget::setWaitingTailStyle(bool tail)
{
    d->set(d->hasTailStyle, tail);
}

bool NuvoProgressWidget::isStartingPointVisible() const
{
    return d->isStartingPointVisible;
}

void NuvoProgressWidget::setStartingPointVisible(bool visible)
{
    d->set(d->isStartingPointVisible, visible);
}

double NuvoProgressWidget::waitingRoamSpeed() const
{
    return d->roamSpeed;
}

void NuvoProgressWidget::setWaitingRoamSpeed(double speed)
{
    if (speed > 0)
        d->roamSpeed = perMillisecond(speed);
}

double NuvoProgressWidget::slowFollowSpeed() const
{
    return d->slowFollowSpeed;
}

void NuvoProgressWidget::setSlowFollowSpeed(double speed)
{
    if (speed > 0)
        d->slowFollowSpeed = perMillisecond(speed);
}

bool NuvoProgressWidget::isPercentageTextVisible() const
{
    return d->isTextVisible;
}

void NuvoProgressWidget::setPercentageTextVisible(bool visible)
{
    if (d->set(d->isTextVisible, visible))
        makeRoom();
}

NuvoProgressWidget::PercentageTextFormat NuvoProgressWidget::percentageTextFormat() const
{
    return d->textFormat;
}

void NuvoProgressWidget::setPercentageTextFormat(PercentageTextFormat format)
{
    if (d->set(d->textFormat, format))
        makeRoom();
}

void NuvoProgressWidget::makeRoom()
{
    // A larger size that the program has set must not change.
    if (isVisible())
        resize(size().expandedTo(minimumSizeHint()));
    updateGeometry();
}

QString NuvoProgressWidget::displayPercentageText() const
{
    return percentageText();
}

double NuvoProgressWidget::caclPercentage() const
{
    return d->progressingAnimation == PA_SlowFollow ? d->displayPercentage : percentageValue();
}

QString NuvoProgressWidget::percentageText() const
{
    if (isRoaming())
        return QString();
    return textOf(caclPercentage());
}

QString NuvoProgressWidget::textOf(double share) const
{
    const int percentage = int(share * 100 + 0.5);
    return (d->textFormat == PTF_SuffixPercentage ? QStringLiteral("%1%") : QStringLiteral("%1"))
        .arg(percentage);
}

QSize NuvoProgressWidget::minimumSizeHint() const
{
    return QWidget::minimumSizeHint();
}

#include "moc_NuvoProgressWidget.cpp"
