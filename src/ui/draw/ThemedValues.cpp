#include "ui/draw/ThemedValues.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/morph/KMorphHelpFunc.h"

#include <QStyleOption>

using namespace KDrawHelper;

namespace {

// Returns a colour between normal and hover. If one of them is invalid, the other fades in or out.
QColor blended(const QColor& normal, const QColor& hover, double progress)
{
    if (!normal.isValid() && !hover.isValid())
        return QColor();
    const QColor transparentWhite(255, 255, 255, 0);
    return KMorphHelpFunc::interpolate(normal.isValid() ? normal : transparentWhite,
                                       hover.isValid() ? hover : transparentWhite, progress);
}

} // namespace

QColor StateColors::ofState(const QStyleOption* option) const
{
    QColor color = normal;
    if (option && !(option->state & QStyle::State_Enabled))
        color = disabled;
    else if (option && option->state & QStyle::State_Sunken)
        color = down;
    else if (option && option->state & QStyle::State_MouseOver)
        color = hover;
    return color.isValid() ? color : normal;
}

ThemedValues::ThemedValues(const QString& themeClass, const QStyleOption* option,
                           const KDrawBackGroundExArgs& args)
    : m_themeClass(themeClass)
    , m_option(option)
    , m_args(args)
{}

int ThemedValues::hint(const QString& name, int fallback, int ownFallback) const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    return own.useColorArgs ? getHintFromTheme(own.themeClass, own.propPrefix + name, ownFallback)
                            : getHintFromTheme(m_themeClass, name, fallback);
}

int ThemedValues::roundFlags() const
{
    if (usesOwnColors())
        return hint(QStringLiteral("roundFlags"), 0, m_args.colorArgs.roundFlags);
    if (m_args.fixedGeometry)
        return m_args.roundFlags;
    const int plain = getHintFromTheme(m_themeClass, QStringLiteral("roundFlags"), m_args.roundFlags);
    return getHintFromTheme(m_themeClass, inState(QStringLiteral("roundFlags")), plain);
}

int ThemedValues::radius() const
{
    int radius = -1;
    if (usesOwnColors())
        radius = hint(QStringLiteral("borderRadius"), -1, -1);
    else if (!m_args.fixedGeometry)
        radius = getHintFromTheme(m_themeClass, inState(QStringLiteral("borderRadius")),
                                  getHintFromTheme(m_themeClass, QStringLiteral("borderRadius"), -1));
    if (radius >= 0)
        return scaled(radius);
    return usesOwnColors() && m_args.colorArgs.radius >= 0 ? m_args.colorArgs.radius : m_args.radius;
}

int ThemedValues::borderWidth(const QString& name) const
{
    // The caller's width is in screen pixels, the theme's in design pixels.
    int own = m_args.colorArgs.borderWidth;
    if (m_args.dpiScaledBorder && own >= 1 && Scaling::dpi() > 0)
        own = qMax(1, int(own / Scaling::dpi()));
    const int width = hint(name, 1, own);
    return m_args.dpiScaledBorder && width >= 1 ? qMax(1, scaled(width)) : width;
}

QColor ThemedValues::backgroundColor(const QString& name) const
{
    return colorInState(name, QColor(), ownBackground(), KDrawStateIgnoreOptions());
}

QColor ThemedValues::borderColor(const QString& name) const
{
    const QString plainName = QStringLiteral("border");
    return colorInState(name, name == plainName ? QColor() : color(plainName, QColor()), ownBorder(),
                        m_args.borderIgnore);
}

QGradient ThemedValues::backgroundGradient(const QString& name) const
{
    if (ownBackground().ofState(m_option).isValid())
        return QGradient();
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    const QString& themeClass = own.useColorArgs ? own.themeClass : m_themeClass;
    const QString prefix = own.useColorArgs ? own.propPrefix : QString();
    const QGradient plain = getGradientFromTheme(themeClass, prefix + name, QGradient());
    const QString stateName = inState(name);
    return stateName == name ? plain : getGradientFromTheme(themeClass, prefix + stateName, plain);
}

bool ThemedValues::isHoverAnimated() const
{
    return !qFuzzyCompare(m_args.hoverProgress, -1.0);
}

QString ThemedValues::inState(const QString& name) const
{
    return m_option ? attachPropState(name, m_option) : name;
}

QColor ThemedValues::color(const QString& name, const QColor& fallback) const
{
    return getColorFromTheme(m_themeClass, usesOwnColors() ? m_args.colorArgs.propPrefix + name : name,
                             fallback);
}

QColor ThemedValues::colorInState(const QString& name, const QColor& fallback, const StateColors& own,
                                  const KDrawStateIgnoreOptions& ignore) const
{
    if (isHoverAnimated()) {
        if (own.normal.isValid())
            return blended(own.normal, own.hover.isValid() ? own.hover : own.normal, m_args.hoverProgress);
        const QColor normal = color(name, fallback);
        return blended(normal, color(name + QLatin1String("-hover"), normal), m_args.hoverProgress);
    }
    const QColor ownColor = own.ofState(m_option);
    if (ownColor.isValid())
        return ownColor;
    const QColor plain = color(name, fallback);
    const QString stateName = m_option ? attachPropState(name, m_option, ignore) : name;
    return stateName == name ? plain : color(stateName, plain);
}

StateColors ThemedValues::ownBackground() const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    return own.useColorArgs ? StateColors{own.bgNormal, own.bgHover, own.bgDown, own.bgDisabled}
                            : StateColors();
}

StateColors ThemedValues::ownBorder() const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    return own.useColorArgs
               ? StateColors{own.borderNormal, own.borderHover, own.borderDown, own.borderDisabled}
               : StateColors();
}
