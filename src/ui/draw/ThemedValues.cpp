#include "ui/draw/ThemedValues.h"

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KMorphHelpFunc.h"
#include "ui/draw/NuvoStyle.h"

#include <QStyleOption>

using namespace KDrawHelper;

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
        return int(NuvoStyle::dpiScaled(radius));
    return usesOwnColors() && m_args.colorArgs.radius >= 0 ? m_args.colorArgs.radius : m_args.radius;
}

int ThemedValues::borderWidth(const QString& name) const
{
    // The caller's own width is in pixels of the screen, the theme's in design pixels.
    int own = m_args.colorArgs.borderWidth;
    if (m_args.dpiScaledBorder && own >= 1 && NuvoStyle::dpi() > 0)
        own = qMax(1, int(own / NuvoStyle::dpi()));
    const int width = hint(name, 1, own);
    return m_args.dpiScaledBorder && width >= 1 ? qMax(1, int(NuvoStyle::dpiScaled(width))) : width;
}

QColor ThemedValues::backgroundColor(const QString& name) const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    if (isHoverAnimated())
        return animatedColor(name, own.bgNormal, own.bgHover);
    if (ownBackground().isValid())
        return ownBackground();
    return color(inState(name), color(name, QColor()));
}

QColor ThemedValues::borderColor(const QString& name) const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    if (isHoverAnimated())
        return animatedColor(QStringLiteral("border"), own.borderNormal, own.borderHover);
    if (ownBorder().isValid())
        return ownBorder();
    const QString stateName = m_option ? attachPropState(name, m_option, m_args.borderIgnore) : name;
    return color(stateName, color(QStringLiteral("border"), QColor()));
}

QGradient ThemedValues::backgroundGradient(const QString& name) const
{
    if (ownBackground().isValid())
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

QColor ThemedValues::animatedColor(const QString& name, const QColor& ownNormal, const QColor& ownHover) const
{
    const bool own = usesOwnColors() && ownNormal.isValid();
    const QColor normal = own ? ownNormal : color(name, QColor());
    const QColor hover = own ? (ownHover.isValid() ? ownHover : ownNormal) : color(name + "-hover", normal);
    if (!normal.isValid() && !hover.isValid())
        return QColor();
    const QColor transparentWhite(255, 255, 255, 0);
    return KMorphHelpFunc::interpolate(normal.isValid() ? normal : transparentWhite,
                                       hover.isValid() ? hover : transparentWhite, m_args.hoverProgress);
}

QColor ThemedValues::ownBackground() const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    return own.useColorArgs ? ownColorOfState(m_option, own.bgNormal, own.bgHover, own.bgDown, own.bgDisabled)
                            : QColor();
}

QColor ThemedValues::ownBorder() const
{
    const KDrawBackGroundColorArgs& own = m_args.colorArgs;
    return own.useColorArgs ? ownColorOfState(m_option, own.borderNormal, own.borderHover, own.borderDown,
                                              own.borderDisabled)
                            : QColor();
}

QColor ownColorOfState(const QStyleOption* option, const QColor& normal, const QColor& hover,
                       const QColor& down, const QColor& disabled)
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
