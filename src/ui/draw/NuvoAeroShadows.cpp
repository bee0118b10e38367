#include "ui/draw/NuvoAero.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KAeroManager.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QRadialGradient>

namespace {

bool isMainWindow(const QWidget* window)
{
    return window->inherits("NuvoMainWindow");
}

// The look of a shadow window. Lengths are in screen pixels.
struct ShadowLook
{
    ShadowLook() = default;
    explicit ShadowLook(const QString& themeClass)
        : isKnown(KDrawHelper::hasThemeClass(themeClass))
    {
        if (!isKnown)
            return;
        thickness = scaledHint(themeClass, "shadow_Thickness", 20);
        radius = scaledHint(themeClass, "shadow_BorderRadius", 7);
        resizeMargin = scaledHint(themeClass, "resizableMargin", 8);
        offset =
            QPoint(scaledHint(themeClass, "shadow_OffsetX"), scaledHint(themeClass, "shadow_OffsetY", 12));
        isStacked = KDrawHelper::getHintFromTheme(themeClass, "shadow_StackMode", 1) > 0;
        overlapsBorder = KDrawHelper::getHintFromTheme(themeClass, "shadow_OverlapBorder", 1) > 0;
        border = KDrawHelper::getColorFromTheme(themeClass, "shadow_Border", border);
        color = KDrawHelper::getColorFromTheme(themeClass, "shadow", color);

        thickness = qBound(0, thickness, scaled(100));
        resizeMargin = qBound(0, resizeMargin, scaled(20));
        if (radius > 0)
            radius = qBound(4, radius, 40);
    }

    bool isKnown = false;
    int thickness = scaled(20);
    int radius = scaled(7);
    int resizeMargin = scaled(8);
    QPoint offset;
    bool isStacked = true;
    bool overlapsBorder = true;
    QColor border = QColor(180, 180, 180, 140);
    QColor color = QColor(100, 100, 100, 60);
};

// Sets the parts of the shadow in the corners of the window.
void applyCorners(NuvoShadowBorder* border, const QString& themeClass, int reExposeDelay)
{
    const int depth = scaledHint(themeClass, "corner_Intrusion");
    border->setCornersInstrusion(depth);
    if (reExposeDelay >= 0)
        border->setReExposeIntrusionDelay(reExposeDelay);
    if (depth <= 0)
        return;
    const struct
    {
        Qt::Corner corner;
        const char* gradient;
    } corners[] = {{Qt::TopLeftCorner, "cornerIntruded_TopLeft"},
                   {Qt::TopRightCorner, "cornerIntruded_TopRight"},
                   {Qt::BottomLeftCorner, "cornerIntruded_BottomLeft"},
                   {Qt::BottomRightCorner, "cornerIntruded_BottomRight"}};
    for (const auto& each : corners) {
        const QGradient gradient = KDrawHelper::getGradientFromTheme(themeClass, each.gradient, QGradient());
        if (gradient.type() == QGradient::RadialGradient)
            border->setCornerIntrudedGradient(each.corner, static_cast<const QRadialGradient&>(gradient),
                                              false);
    }
}

} // namespace

bool NuvoAero::isSupportRoundShadowBorder() const
{
    return allowFeature(RoundShadowBorderFeature);
}

bool NuvoAero::isEnableShadowBorderRadius(bool nonSystem) const
{
    return isSupportRoundShadowBorder() &&
           settledSetting(QStringLiteral("EnableNonSysShadowBorderRadius"), false).toBool() &&
           (nonSystem || settledSetting(QStringLiteral("EnableShadowBorderRadius"), true).toBool());
}

bool NuvoAero::isEnableSystemShadowBorder(const QWidget* window) const
{
    return isEnableShadowBorderRadius(false) &&
           (!window || !isMainWindow(window) ||
            settledSetting(QStringLiteral("AllowMainWinSystemShadow"), true).toBool()) &&
           settledSetting(QStringLiteral("AllowSystemShadowBorder"), true).toBool();
}

bool NuvoAero::tryAttachSystemShadowBorder(QWidget* window, bool noBorder) const
{
    return window && isEnableSystemShadowBorder(window) &&
           KAeroManager::enableRoundedRadiusWindow(window, true, noBorder);
}

bool NuvoAero::isShadowBorderOwnerMode(const QWidget* window) const
{
    if (!window)
        return false;
    if (isMainWindow(window))
        return settledSetting(QStringLiteral("AllowMainWinOwnerMode"), true).toBool();
    const QString themeClass = KDrawHelper::findObjectThemeClassName(window);
    return !themeClass.isEmpty() &&
           KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("shadow_OwnerMode"), 1) > 0;
}

bool NuvoAero::attachShadowBorderProperties(NuvoShadowBorder* border, NuvoShadowBorder* visualBorder,
                                            const QString& themeClass, bool marginOnly) const
{
    if (!border || !isEnableShadowBorderRadius(false))
        return false;
    const QString look = themeClass.isEmpty() ? QString(border->metaObject()->className()) : themeClass;
    const ShadowLook shadow(look);

    NuvoShadowBorder* const target = visualBorder ? visualBorder : border;
    if (visualBorder) {
        visualBorder->setNeedResize(false);
        visualBorder->setWindowFlag(Qt::WindowTransparentForInput);
        border->setPaintingMethod(NuvoShadowBorder::RingShadow);
        border->setBorderThickness(shadow.resizeMargin);
        border->setRadius(shadow.radius);
        border->setTranslucentMode(true);
    }
    target->setRadius(shadow.radius);
    target->setActiveBorderColor(shadow.border);
    target->setNeedShadowOverlapBorder(shadow.overlapsBorder);
    target->setPaintingMethod(NuvoShadowBorder::RingShadow);
    target->setShadowStarterColor(shadow.color);
    if (marginOnly) {
        target->setBorderThickness(shadow.resizeMargin);
        return true;
    }
    target->setBorderThickness(shadow.thickness);
    target->setShadowOffset(shadow.offset);
    target->setNeedShadowStackMode(shadow.isStacked);
    if (shadow.isKnown)
        applyCorners(target, look, settledSetting(QStringLiteral("ShadowReExpIntrusionDelay"), -1).toInt());
    return true;
}
