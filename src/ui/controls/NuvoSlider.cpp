#include "ui/controls/NuvoSliderPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMetric.h"

#include <QHoverEvent>
#include <QMouseEvent>

#include <cmath>
#include <limits>

namespace {

constexpr int UsualHandleSize = 14;
constexpr int Unset = std::numeric_limits<int>::max();
constexpr QPoint Nowhere(-1, -1);

} // namespace

NuvoSlider::NuvoSlider(QWidget* parent, Qt::Orientation orientation)
    : ThemedWidget(parent)
    , d(std::make_unique<Private>(this))
{
    QAbstractSlider::setOrientation(orientation);
    adaptToOrientation();
    setContentsMargins(0, 0, 0, 0);
    setMouseTracking(true);
    setAttribute(Qt::WA_Hover);
    const NuvoStyle* const toolkit = sizingStyle(style());
    setFocusPolicy(Qt::FocusPolicy(toolkit->styleHint(QStyle::SH_Button_FocusPolicy, nullptr, this)));
    d->thickness = toolkit->pixelMetric(NuvoStyle::PM_SliderGrooveThickness, nullptr, this);
    d->handleSize = toolkit->sizeMetric(NuvoStyle::SliderHandleSize, nullptr, this);
    // Resets the state of a drag, however it ends.
    connect(this, &QAbstractSlider::sliderReleased, this, [this] {
        if (d->savedAutoTabFocusFrame)
            d->supports.setAutoTabFocusFrame(*d->savedAutoTabFocusFrame);
        d->savedAutoTabFocusFrame.reset();
        d->pressOffset = Nowhere;
        d->pressPosition.reset();
        update();
    });
}

NuvoSlider::~NuvoSlider() = default;

// Look.

void NuvoSlider::setThemeClassName(const QString& themeClass)
{
    d->supports.applyThemeClass(themeClass);
}

Qt::Alignment NuvoSlider::alignment() const
{
    return d->supports.alignment();
}

void NuvoSlider::setAlignment(Qt::Alignment alignment)
{
    d->supports.setAlignment(alignment);
    update();
}

int NuvoSlider::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoSlider::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius);
    update();
}

int NuvoSlider::roundFlag() const
{
    return d->supports.roundFlag();
}

void NuvoSlider::setRoundFlag(int flag)
{
    d->supports.setRoundFlag(flag);
    update();
}

int NuvoSlider::thickness() const
{
    return d->thickness;
}

void NuvoSlider::setThickness(int thickness)
{
    d->changeAndUpdate(d->thickness, thickness);
}

QSize NuvoSlider::handleSize() const
{
    return d->handleSize;
}

void NuvoSlider::setHandleSize(const QSize& size)
{
    if (size == d->handleSize)
        return;
    d->handleSize = size;
    updateGeometry();
    update();
}

void NuvoSlider::updateSize()
{
    const QString themeClass = themeClassName();
    setHandleSize(QSize(scaledHint(themeClass, "handlewidth", UsualHandleSize),
                        scaledHint(themeClass, "handleheight", UsualHandleSize)));
}

bool NuvoSlider::isFullStrenchStyle() const
{
    return d->fullStretchStyle;
}

void NuvoSlider::setFullStrenchStyle(bool full)
{
    d->changeAndUpdate(d->fullStretchStyle, full);
}

bool NuvoSlider::isClickingLocatable() const
{
    return d->clickingLocatable;
}

void NuvoSlider::setClickingLocatable(bool locatable)
{
    d->clickingLocatable = locatable;
}

QSlider::TickPosition NuvoSlider::tickPosition() const
{
    return d->tickPosition;
}

void NuvoSlider::setTickPosition(QSlider::TickPosition position)
{
    d->changeAndUpdate(d->tickPosition, position);
}

int NuvoSlider::tickInterval() const
{
    return d->tickInterval;
}

void NuvoSlider::setTickInterval(int interval)
{
    d->changeAndUpdate(d->tickInterval, qMax(0, interval));
}

void NuvoSlider::adaptToOrientation()
{
    const bool isHorizontal = orientation() == Qt::Horizontal;
    d->supports.setAlignment(
        isHorizontal ? Qt::AlignLeft | Qt::AlignVCenter : Qt::AlignHCenter | Qt::AlignBottom, false);
    QSizePolicy policy(QSizePolicy::Expanding, QSizePolicy::Preferred, QSizePolicy::Slider);
    if (!isHorizontal)
        policy.transpose();
    setSizePolicy(policy);
}

void NuvoSlider::setOrientation(Qt::Orientation orientation)
{
    QAbstractSlider::setOrientation(orientation);
    adaptToOrientation();
}

void NuvoSlider::updateControlStyle(bool useQtStyle)
{
    setAttribute(Qt::WA_Hover, useQtStyle);
}

void NuvoSlider::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

void NuvoSlider::onFocusBorderStateChanged(bool visible)
{
    d->changeAndUpdate(d->focusBorderVisible, visible);
}

// Range and value.

void NuvoSlider::setRange(int minimum, int maximum)
{
    QAbstractSlider::setRange(minimum, maximum);
    keepInBaseRange();
}

void NuvoSlider::setMinimum(int minimum)
{
    QAbstractSlider::setMinimum(minimum);
    keepInBaseRange();
}

void NuvoSlider::setMaximum(int maximum)
{
    QAbstractSlider::setMaximum(maximum);
    keepInBaseRange();
}

bool NuvoSlider::hasBaseRange() const
{
    return d->baseMinimum && d->baseMaximum;
}

void NuvoSlider::keepInBaseRange()
{
    if (hasBaseRange()) {
        const int low = qBound(*d->baseMinimum, minimum(), *d->baseMaximum);
        const int high = qBound(*d->baseMinimum, maximum(), *d->baseMaximum);
        QAbstractSlider::setRange(low, high);
    }
    setValue(d->value);
}

void NuvoSlider::setBaseRange(int minimum, int maximum)
{
    d->baseMinimum = qMin(minimum, maximum);
    d->baseMaximum = qMax(minimum, maximum);
    keepInBaseRange();
}

int NuvoSlider::baseRangeMinValue() const
{
    return d->baseMinimum.value_or(Unset);
}

void NuvoSlider::setBaseRangeMinValue(int value)
{
    d->baseMinimum = value;
    if (d->baseMaximum)
        d->baseMaximum = qMax(value, *d->baseMaximum);
    keepInBaseRange();
}

int NuvoSlider::baseRangeMaxValue() const
{
    return d->baseMaximum.value_or(Unset);
}

void NuvoSlider::setBaseRangeMaxValue(int value)
{
    d->baseMaximum = value;
    if (d->baseMinimum)
        d->baseMinimum = qMin(value, *d->baseMinimum);
    keepInBaseRange();
}

qint64 NuvoSlider::valueRange() const
{
    return qint64(maximum()) - minimum();
}

void NuvoSlider::setValue(int value)
{
    setValue(double(value));
}

void NuvoSlider::setValue(double value)
{
    if (std::isnan(value))
        return;
    value = qBound(double(minimum()), value, double(maximum()));
    const bool isNew = !qFuzzyIsNull(value - d->value);
    if (isNew)
        d->value = value;
    // The whole number follows, which must not round the value.
    d->settingValue = true;
    QAbstractSlider::setValue(int(value));
    d->settingValue = false;
    // A slot for the whole number may have set another value.
    if (isNew)
        Q_EMIT valueChanged(d->value);
}

void NuvoSlider::sliderChange(SliderChange change)
{
    QAbstractSlider::sliderChange(change);
    if (change != SliderValueChange || d->settingValue || value() == int(d->value))
        return;
    d->value = value();
    Q_EMIT valueChanged(d->value);
}

double NuvoSlider::percentageValue() const
{
    if (hasBaseRange() && *d->baseMinimum < *d->baseMaximum)
        return (double(value()) - *d->baseMinimum) / (double(*d->baseMaximum) - *d->baseMinimum);
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    return getSlidePercentage(&option);
}

void NuvoSlider::setPercentageValue(double share)
{
    if (share > 1)
        share /= 100;
    double low = minimum();
    double high = maximum();
    if (hasBaseRange() && *d->baseMinimum < *d->baseMaximum) {
        low = *d->baseMinimum;
        high = *d->baseMaximum;
    }
    setValue(std::round(low + (high - low) * share));
}

int NuvoSlider::percentageIntValue() const
{
    return int(percentageValue() * 100 + 0.5);
}

void NuvoSlider::setPercentageIntValue(int percentage)
{
    setPercentageValue(qBound(0, percentage, 100) / 100.0);
}

double NuvoSlider::percentageSingleStep() const
{
    return valueRange() < 1 ? 0 : std::abs(double(singleStep())) / valueRange();
}

// Mouse and keyboard.

bool NuvoSlider::isOnHandle(const QPoint& position) const
{
    QRect handle = handleGeometry();
    if (orientation() == Qt::Horizontal) {
        handle.setTop(qMin(0, handle.top()));
        handle.setBottom(qMax(height(), handle.bottom()));
    } else {
        handle.setLeft(qMin(0, handle.left()));
        handle.setRight(qMax(width(), handle.right()));
    }
    return handle.contains(position);
}

void NuvoSlider::updateHandleHover(const QPoint& position)
{
    d->changeAndUpdate(d->handleHovered, isOnHandle(position));
}

void NuvoSlider::updateStyleHover(const QEvent& event)
{
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    QStyle::SubControl control = QStyle::SC_None;
    QRect rect;
    if (event.type() != QEvent::HoverLeave) {
        const QPoint position = static_cast<const QHoverEvent&>(event).pos();
        for (const auto candidate :
             {QStyle::SC_SliderHandle, QStyle::SC_SliderGroove, QStyle::SC_SliderTickmarks}) {
            rect = style()->subControlRect(QStyle::CC_Slider, &option, candidate, this);
            if (rect.contains(position)) {
                control = candidate;
                break;
            }
            rect = QRect();
        }
    }
    if (control == d->hoverControl)
        return;
    update(d->hoverRect.united(rect));
    d->hoverControl = control;
    d->hoverRect = rect;
}

bool NuvoSlider::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Enter:
        updateHandleHover(mapFromGlobal(QCursor::pos()));
        break;
    case QEvent::Leave:
        d->changeAndUpdate(d->handleHovered, false);
        break;
    case QEvent::HoverEnter:
    case QEvent::HoverLeave:
    case QEvent::HoverMove:
        if (d->supports.useQtStyle())
            updateStyleHover(*event);
        break;
    default:
        break;
    }
    return QAbstractSlider::event(event);
}

void NuvoSlider::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton) {
        event->ignore();
        return;
    }
    if (d->clickingLocatable && !isOnHandle(event->pos())) {
        KStyleOptionLiteSlider option;
        initStyleOption(option);
        setSliderPosition(getSlidePosFromHandleCenter(&option, event->pos()));
        triggerAction(SliderMove);
        setRepeatAction(SliderNoAction);
        updateHandleHover(event->pos());
    }
    if (!isOnHandle(event->pos()))
        return;
    d->pressOffset = event->pos() - d->handleMiddle();
    d->pressPosition = event->pos();
    d->savedAutoTabFocusFrame = d->supports.needAutoTabFocusFrame();
    d->supports.setAutoTabFocusFrame(false);
    setRepeatAction(SliderNoAction);
    setSliderDown(true);
    update();
}

void NuvoSlider::mouseMoveEvent(QMouseEvent* event)
{
    if (!isSliderDown()) {
        updateHandleHover(event->pos());
        return;
    }
    event->accept();
    // If the slider was hidden meanwhile, there was no release.
    if (!(event->buttons() & Qt::LeftButton)) {
        setSliderDown(false);
        return;
    }
    // Pressing the handle doesn't move it yet.
    if (d->pressPosition == event->pos())
        return;
    d->pressPosition.reset();
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    setSliderPosition(getSlidePosFromHandleCenter(&option, event->pos() - d->pressOffset));
}

void NuvoSlider::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !isSliderDown()) {
        event->ignore();
        return;
    }
    setRepeatAction(SliderNoAction);
    setSliderDown(false);
    updateHandleHover(event->pos());
}

void NuvoSlider::keyPressEvent(QKeyEvent* event)
{
    // The focus ring moves with the handle.
    const bool isFocusShown = d->focusBorderVisible;
    d->supports.deactivateFocusFrame();
    QAbstractSlider::keyPressEvent(event);
    if (isFocusShown)
        d->supports.activateFocusFrame();
}

#include "moc_NuvoSlider.cpp"
