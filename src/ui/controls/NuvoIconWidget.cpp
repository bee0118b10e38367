#include "ui/controls/NuvoIconWidget.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/kuiopt.h"
#include "ui/theme/NuvoSkin.h"

#include <QPainter>

#include <optional>

using namespace kuiopt;

class NuvoIconWidget::Private
{
public:
    QIcon icon;
    QSize iconSize;
    double painterOpacity = 1.0;
    bool adaptToFontScaling = true;
    std::optional<QIcon::Mode> explicitMode;
};

NuvoIconWidget::NuvoIconWidget(QWidget* parent)
    : NuvoWidgetBase(parent)
    , d(std::make_unique<Private>())
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::fontScalingFactorChanged, this, &NuvoIconWidget::updateLayout);
}

NuvoIconWidget::~NuvoIconWidget() = default;

QIcon NuvoIconWidget::icon() const
{
    return d->icon;
}

void NuvoIconWidget::setIcon(const QIcon& icon)
{
    d->icon = icon;
}

QSize NuvoIconWidget::iconSize() const
{
    return d->iconSize.isValid() ? d->iconSize : Scaling::dpiScaledSize(16, 16);
}

void NuvoIconWidget::setIconSize(const QSize& size)
{
    if (size == d->iconSize)
        return;
    d->iconSize = size;
    updateLayout();
}

double NuvoIconWidget::painterOpacity() const
{
    return d->painterOpacity;
}

void NuvoIconWidget::setPainterOpacity(double opacity)
{
    opacity = qBound(0.0, opacity, 1.0);
    if (qFuzzyCompare(1 + opacity, 1 + d->painterOpacity))
        return;
    d->painterOpacity = opacity;
    if (isVisible())
        repaint();
}

bool NuvoIconWidget::adaptToFontScaling() const
{
    return d->adaptToFontScaling;
}

void NuvoIconWidget::setAdaptToFontScaling(bool adapt)
{
    if (adapt == d->adaptToFontScaling)
        return;
    d->adaptToFontScaling = adapt;
    updateLayout();
}

QIcon::Mode NuvoIconWidget::explicitIconMode() const
{
    return d->explicitMode.value_or(QIcon::Normal);
}

void NuvoIconWidget::setExplicitIconMode(QIcon::Mode mode)
{
    const QIcon::Mode before = actualIconMode();
    d->explicitMode = mode;
    if (mode != before && isVisible())
        update();
}

QIcon::Mode NuvoIconWidget::actualIconMode() const
{
    return d->explicitMode.value_or(isEnabled() ? QIcon::Normal : QIcon::Disabled);
}

QSize NuvoIconWidget::adaptedIconSize() const
{
    return d->adaptToFontScaling ? Scaling::uiFontScaledSize(iconSize()) : iconSize();
}

QSize NuvoIconWidget::sizeHint() const
{
    ensurePolished();
    return adaptedIconSize() + contentsMargins();
}

void NuvoIconWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setOpacity(d->painterOpacity);
    d->icon.paint(&painter, calcCenterRect(contentsRect(), adaptedIconSize()), Qt::AlignCenter,
                  actualIconMode());
}

void NuvoIconWidget::updateLayout()
{
    if (!isVisible())
        return;
    updateGeometry();
    update();
}

#include "moc_NuvoIconWidget.cpp"
