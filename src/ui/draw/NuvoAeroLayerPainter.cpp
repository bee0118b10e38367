#include "ui/draw/NuvoAeroLayerPainter.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/NuvoAero.h"
#include "ui/draw/ThemedValues.h"
#include "ui/draw/kuiopt.h"

#include <QStyleOption>
#include <QWidget>

using namespace KDrawHelper;

namespace {

bool isLayer(NuvoAero::StyledBackgroundType type)
{
    return type == NuvoAero::StaticBackground || type == NuvoAero::AcrylicBackground;
}

// Returns the opacity of the theme's cover over a styled background, which keeps widgets readable.
double coverOpacity(const QString& themeClass, const KDrawBackGroundExArgs& args)
{
    const int hint = getHintFromTheme(themeClass, QStringLiteral("LayerCoverOpacity"), 0);
    return hint > 0 ? qMin(hint, 255) / 255.0 : qMin(args.coverOpacity, 1.0);
}

} // namespace

NuvoAeroLayerPainter::NuvoAeroLayerPainter(QWidget* widget, double opacity)
    : m_widget(widget)
{
    if (widget)
        begin(widget);
    const NuvoAero* const aero = NuvoAero::appAero();
    if (!widget || !aero)
        return;
    m_isEnabled = true;
    m_isTransparent = qFuzzyCompare(opacity + 1, 1.0);
    m_isLayerBackground = aero->hasWindow(widget);
    if (m_isLayerBackground || widget->isWindow() || !aero->allowFeature(NuvoAero::StyledBackgroundFeature) ||
        aero->styledBackgroundType() == NuvoAero::NoStyledBackground)
        return;

    const QString themeClass = getObjectThemeClassName(widget);
    if (getHintFromTheme(themeClass, NuvoAero::propLayerHints(), 1) <= 0)
        return;
    const double thickness =
        getHintFromTheme(themeClass, NuvoAero::propLayerThickPercentage(), qRound(opacity * 100)) / 100.0;
    setLayerOpacity(aero->styledLayerOpacity(widget, thickness <= 0) * thickness);
}

NuvoAeroLayerPainter::~NuvoAeroLayerPainter() = default;

void NuvoAeroLayerPainter::setLayerOpacity(double opacity)
{
    m_opacity = qBound(0.0, opacity, 1.0);
    setOpacity(m_isEnabled ? m_opacity : 1.0);
}

bool NuvoAeroLayerPainter::isLayerEnabled() const
{
    return m_isEnabled;
}

void NuvoAeroLayerPainter::setLayerEnabled(bool enabled)
{
    if (enabled == m_isEnabled)
        return;
    m_isEnabled = enabled;
    if (enabled)
        setOpacity(m_opacity);
    else
        setOpacity(m_isTransparent ? 0.0 : 1.0);
}

bool NuvoAeroLayerPainter::isLayerBackground() const
{
    return m_isEnabled && m_isLayerBackground;
}

bool NuvoAeroLayerPainter::needRefreshLayer()
{
    const NuvoAero* const aero = NuvoAero::appAero();
    if (!m_widget || !aero)
        return false;
    const bool isLayerBackground = aero->hasWindow(m_widget);
    if (isLayerBackground == std::exchange(m_isLayerBackground, isLayerBackground) ||
        !aero->allowFeature(NuvoAero::StyledBackgroundFeature))
        return false;
    return isLayer(aero->styledBackgroundType());
}

void NuvoAeroLayerPainter::drawLayer(const QRect& rect, const QString& themeClass, const QStyleOption* option,
                                     const KDrawBackGroundExArgs* args)
{
    drawLayer(this, m_widget, rect, themeClass, option, args);
}

void NuvoAeroLayerPainter::drawLayer(QPainter* painter, const QWidget* window, const QRect& rect,
                                     const QString& themeClass, const QStyleOption* option,
                                     const KDrawBackGroundExArgs* args)
{
    KDrawBackGroundExArgs look = args ? *args : KDrawBackGroundExArgs();
    NuvoAero* const aero = NuvoAero::appAero();
    // With the blurred wallpaper, subordinate windows have no background of the theme to continue.
    if (!window || !aero || !aero->hasWindow(window) || themeClass.isEmpty() ||
        !aero->allowFeature(NuvoAero::StyledBackgroundFeature) || !isLayer(aero->styledBackgroundType())) {
        drawBackGround(painter, rect, themeClass, option, look);
        return;
    }

    const ThemedValues values(themeClass, option, look);
    const QColor border = look.borderMode != KDrawBackGroundExArgs::NoBorder
                              ? values.borderColor(QStringLiteral("border"))
                              : QColor();
    const int borderWidth = border.isValid() ? values.borderWidth(QStringLiteral("borderWidth")) : 0;
    const int roundFlags = values.roundFlags();
    const QPainterPath outer = getBoundPath(rect, values.radius(), roundFlags);
    const QRect innerRect = kuiopt::shrunk(rect, borderWidth);
    const QPainterPath inner = getBoundPath(innerRect, qMax(0, values.radius() - borderWidth), roundFlags);

    const bool hasLayer = isLayer(aero->styledBackgroundType(window));
    look.layer = look.layer || hasLayer;
    const QWidget* const standalone = aero->standaloneForSubordinateWindow(window);
    const QString standaloneClass = aero->standaloneWindowThemeClass(standalone);
    const QRect standaloneRect = aero->standaloneWindowDrawingRect(standalone);

    painter->save();
    painter->setRenderHint(QPainter::Antialiasing, values.radius() > 0);
    if (standaloneClass.isEmpty() || !standaloneRect.isValid()) {
        drawBackGround(painter, rect, themeClass, option, look);
        aero->assignStandaloneThemeProperties(window, themeClass, rect);
    } else {
        if (border.isValid())
            painter->fillPath(outer, border);
        painter->setClipPath(inner, Qt::IntersectClip);
        // Leaves out the standalone window's border and corners, because this window may extend beyond it.
        KDrawBackGroundExArgs piece;
        piece.layer = look.layer;
        piece.borderMode = KDrawBackGroundExArgs::NoBorder;
        piece.fixedGeometry = true;
        QStyleOption standaloneOption;
        standaloneOption.initFrom(standalone);
        const QPoint place = window->mapFromGlobal(standalone->mapToGlobal(standaloneRect.topLeft()));
        drawBackGround(painter, QRect(place, standaloneRect.size()) | innerRect, standaloneClass,
                       &standaloneOption, piece);
    }

    const double thickness =
        getHintFromTheme(getObjectThemeClassName(window), NuvoAero::propLayerThickPercentage(), 100) / 100.0;
    const double cover = args ? coverOpacity(themeClass, *args) * thickness : 0;
    if (hasLayer && cover > 0) {
        QColor color = getCommonLayerThemeColor();
        color.setAlphaF(qMin(cover, 1.0));
        painter->fillPath(inner, color);
    }
    painter->restore();
}

NuvoAeroLayerPainter::Modifier::Modifier(QPainter* painter, double opacity)
    : m_painter(painter)
{
    if (!painter || !painter->device() || painter->device()->devType() != QInternal::Widget)
        return;
    m_widget = static_cast<QWidget*>(painter->device());
    painter->save();
    const NuvoAero* const aero = NuvoAero::appAero();
    if (!aero || aero->hasWindow(m_widget))
        return;
    const double layerOpacity = aero->styledLayerOpacity(m_widget, opacity <= 0) * opacity;
    if (layerOpacity < 1)
        painter->setOpacity(qMax(0.0, layerOpacity));
}

NuvoAeroLayerPainter::Modifier::~Modifier()
{
    if (m_widget)
        m_painter->restore();
}
