#include "ui/controls/NuvoProgressBar.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteProgress.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

bool isHorizontal(const KStyleOptionLiteProgress* option)
{
    return option->orientation == Qt::Horizontal;
}

// Returns whether a bar fills from the right, or a vertical one from the top.
bool runsBackwards(const KStyleOptionLiteProgress* option)
{
    return option->inverted != (isHorizontal(option) && option->direction == Qt::RightToLeft);
}

// Returns whether the text is before the bar.
bool isAtEnd(const KStyleOptionLiteProgress* option)
{
    return option->progressAlignment & (isHorizontal(option) ? Qt::AlignRight : Qt::AlignBottom);
}

// Returns the part of the track between two positions, which are shares of its length.
QRectF partOfTrack(const QRectF& track, const KStyleOptionLiteProgress* option, double from, double to)
{
    const bool fromFarEnd = runsBackwards(option) == isHorizontal(option);
    if (fromFarEnd)
        std::tie(from, to) = std::make_pair(1 - to, 1 - from);
    if (isHorizontal(option))
        return QRectF(track.left() + from * track.width(), track.top(), (to - from) * track.width(),
                      track.height());
    return QRectF(track.left(), track.top() + from * track.height(), track.width(),
                  (to - from) * track.height());
}

} // namespace

NuvoProgressBar::NuvoProgressBar(QWidget* parent)
    : NuvoProgressBar(parent, Qt::Horizontal)
{}

NuvoProgressBar::NuvoProgressBar(QWidget* parent, Qt::Orientation orientation, bool)
    : NuvoProgressWidget(parent)
    , m_orientation(orientation)
{
    NuvoProgressBar::resetOrientation(orientation);
    m_thickness = styleMetric(this, NuvoStyle::PM_ProgressBarThickness);
    setMinimumLength(styleMetric(this, NuvoStyle::PM_ProgressBarMinimumLength));
    getThemeSupports()->setSpacing(styleMetric(this, NuvoStyle::PM_DefaultSpacing), false);
    getThemeSupports()->setAdaptToFontScaling(true);
}

NuvoProgressBar::~NuvoProgressBar() = default;

Qt::Orientation NuvoProgressBar::orientation() const
{
    return m_orientation;
}

void NuvoProgressBar::setOrientation(Qt::Orientation orientation)
{
    if (orientation != m_orientation)
        resetOrientation(orientation);
}

void NuvoProgressBar::resetOrientation(Qt::Orientation orientation)
{
    const bool hasTurned = orientation != m_orientation;
    m_orientation = orientation;
    const bool isHorizontal = orientation == Qt::Horizontal;
    const Qt::Alignment along = isHorizontal ? Qt::AlignHorizontal_Mask : Qt::AlignVertical_Mask;
    if (!m_isAlignmentGiven || !(alignment() & along))
        getThemeSupports()->setAlignment(defaultAlignment(orientation), false);
    if (isHorizontal)
        setSizePolicy(QSizePolicy::MinimumExpanding, QSizePolicy::Preferred);
    else
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::MinimumExpanding);
    if (hasTurned) {
        isHorizontal ? setMinimumHeight(0) : setMinimumWidth(0);
        const int length = std::exchange(m_minimumLength, 0);
        setMinimumLength(length);
    }
    update();
}

Qt::Alignment NuvoProgressBar::defaultAlignment(Qt::Orientation orientation) const
{
    return orientation == Qt::Horizontal ? Qt::AlignLeft | Qt::AlignVCenter : Qt::AlignHCenter | Qt::AlignTop;
}

Qt::Alignment NuvoProgressBar::alignment() const
{
    return constThemeSupports()->alignment();
}

void NuvoProgressBar::setAlignment(Qt::Alignment alignment)
{
    m_isAlignmentGiven = true;
    getThemeSupports()->setAlignment(alignment);
    update();
}

bool NuvoProgressBar::invertedAppearance() const
{
    return m_isInverted;
}

void NuvoProgressBar::setInvertedAppearance(bool inverted)
{
    m_isInverted = inverted;
    update();
}

int NuvoProgressBar::thickness() const
{
    return m_thickness;
}

void NuvoProgressBar::setThickness(int thickness)
{
    if (thickness == m_thickness)
        return;
    m_thickness = thickness;
    updateGeometry();
    update();
}

int NuvoProgressBar::minimumLength() const
{
    return m_minimumLength;
}

void NuvoProgressBar::setMinimumLength(int length)
{
    if (length < 0 || length == m_minimumLength)
        return;
    m_minimumLength = length;
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    if (isHorizontal(&option))
        setMinimumWidth(length);
    else
        setMinimumHeight(length);
}

int NuvoProgressBar::spacing() const
{
    return constThemeSupports()->spacing();
}

void NuvoProgressBar::setSpacing(int spacing)
{
    getThemeSupports()->setSpacing(spacing);
    update();
}

void NuvoProgressBar::initStyleOption(KStyleOptionLiteProgress& option) const
{
    NuvoProgressWidget::initStyleOption(option);
    option.orientation = m_orientation;
    option.inverted = m_isInverted;
    option.thickness = m_thickness;
    option.spacing = spacing();
    option.minimumLength = m_minimumLength;
    const bool isHorizontal = m_orientation == Qt::Horizontal;
    option.state.setFlag(QStyle::State_Horizontal, isHorizontal);
    const Qt::Alignment across = isHorizontal ? Qt::AlignVertical_Mask : Qt::AlignHorizontal_Mask;
    const Qt::Alignment middle = isHorizontal ? Qt::AlignVCenter : Qt::AlignHCenter;
    option.progressAlignment = (alignment() & ~across) | middle;
}

int NuvoProgressBar::percentageTextAreaWidth(const KStyleOptionLiteProgress* option) const
{
    if (!option || isRoaming())
        return 0;
    const int width = qMax(option->fontMetrics.horizontalAdvance("100%"),
                           option->fontMetrics.horizontalAdvance("00%") + 2 * option->spacing);
    return isHorizontal(option) && width > option->rect.width() / 2 ? 0 : width;
}

int NuvoProgressBar::percentageTextAreaHeight(const KStyleOptionLiteProgress* option) const
{
    return option && !isRoaming() ? option->fontMetrics.height() + 2 * option->spacing : 0;
}

QRect NuvoProgressBar::getShapeRect(const KStyleOptionLiteProgress* option) const
{
    if (!option || option->rect.isEmpty())
        return QRect();
    QRect rect = option->rect;
    if (isHorizontal(option)) {
        const int textWidth = option->textVisible ? percentageTextAreaWidth(option) : 0;
        isAtEnd(option) ? kuiopt::cutRectLeft(rect, textWidth) : kuiopt::cutRectRight(rect, textWidth);
        rect = QStyle::visualRect(option->direction, option->rect, rect);
        return kuiopt::calcVCenterRect(rect, option->thickness);
    }
    const int textHeight = option->textVisible ? percentageTextAreaHeight(option) : 0;
    isAtEnd(option) ? kuiopt::cutRectTop(rect, textHeight) : kuiopt::cutRectBottom(rect, textHeight);
    return kuiopt::calcHCenterRect(rect, option->thickness);
}

QRect NuvoProgressBar::getTextRect(const KStyleOptionLiteProgress* option) const
{
    if (!option || option->rect.isEmpty() || !option->textVisible)
        return QRect();
    QRect rect = option->rect;
    if (isHorizontal(option)) {
        const int width = percentageTextAreaWidth(option);
        if (width <= 0)
            return rect;
        const QRect text =
            isAtEnd(option) ? kuiopt::cutRectLeft(rect, width) : kuiopt::cutRectRight(rect, width);
        return QStyle::visualRect(option->direction, option->rect, text);
    }
    const int height = percentageTextAreaHeight(option);
    if (height <= 0)
        return rect;
    return isAtEnd(option) ? kuiopt::cutRectTop(rect, height) : kuiopt::cutRectBottom(rect, height);
}

void NuvoProgressBar::drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                                double percentage) const
{
    if (!option || !painter || rect.isEmpty())
        return;
    QBrush fill = getForegroundBrush(option);
    QBrush track = getBackgroundBrush(option);
    if (!(option->state & QStyle::State_Enabled))
        fill = track =
            getColorFromTheme(option->themeClass, attachPropState("background", StateDisable), Qt::lightGray);

    const WholePixels pixels(painter, rect);
    const QRectF whole(pixels.rect());
    const double thickness = isHorizontal(option) ? whole.height() : whole.width();
    const double length = isHorizontal(option) ? whole.width() : whole.height();
    percentage = qBound(0.0, percentage, 1.0);
    double from = 0;
    double to = percentage;
    if (isRoaming()) {
        // The shape enters the track from outside and leaves it at the other end.
        from = (1 + 2 * percentage) * option->roamingProgress - percentage;
        to = qMin(from + percentage, 1.0);
        from = qMax(from, 0.0);
    }

    painter->setRenderHint(QPainter::Antialiasing);
    painter->fillPath(getBoundPathF(whole, thickness / 2, 15), track);
    if ((to - from) * length >= 1 || (!isRoaming() && isStartingPointVisible())) {
        // The shortest part is a dot inside the track.
        const double dot = qMin(1.0, thickness / length);
        if (to - from < dot) {
            from = qBound(0.0, (from + to - dot) / 2, 1 - dot);
            to = from + dot;
        }
        painter->fillPath(getBoundPathF(partOfTrack(whole, option, from, to), thickness / 2, 15), fill);
    }
}

QGradient NuvoProgressBar::tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                                   const QColor& color) const
{
    QLinearGradient gradient;
    if (!option || !color.isValid())
        return gradient;
    gradient.setCoordinateMode(QGradient::ObjectMode);
    QPointF tail(0, 0.5);
    QPointF head(1, 0.5);
    if (!isHorizontal(option)) {
        tail = QPointF(0.5, 1);
        head = QPointF(0.5, 0);
    }
    if (runsBackwards(option))
        std::swap(tail, head);
    gradient.setStart(tail);
    gradient.setFinalStop(head);
    gradient.setColorAt(0, Qt::transparent);
    gradient.setColorAt(1, color);
    return gradient;
}

QSize NuvoProgressBar::sizeHint() const
{
    // A layout makes it as long as there is space. Elsewhere, it gets this size.
    const bool needsLength = m_orientation == Qt::Horizontal && !testAttribute(Qt::WA_LaidOut);
    return minimumSizeHint().expandedTo(QSize(needsLength ? scaled(100) : 0, 0));
}

QSize NuvoProgressBar::minimumSizeHint() const
{
    KStyleOptionLiteProgress option;
    initStyleOption(option);
    if (!option.textVisible)
        return QSize(m_thickness, m_thickness);
    const int textHeight = option.fontMetrics.height();
    if (isHorizontal(&option))
        return QSize(m_thickness, qMax(m_thickness, textHeight));
    return QSize(qMax(m_thickness, option.fontMetrics.horizontalAdvance("100%")),
                 m_thickness + textHeight + option.spacing);
}

#include "moc_NuvoProgressBar.cpp"
