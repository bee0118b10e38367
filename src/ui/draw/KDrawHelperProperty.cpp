/*
 * Builds the names of theme properties for a widget's state and picks the one that the theme
 * defines. A style option is first reduced to a single state, whose suffix is appended to the
 * plain name. The lookups for colours and hints share one search, which tries the most specific
 * name first and asks the theme about each name through a function passed in by the lookup.
 */
#include "ui/draw/KDrawHelperProperty.h"

#include <QStyleOption>

namespace {

const char* stateSuffix(KDrawHelper::State state)
{
    switch (state) {
    case KDrawHelper::StateDisable:
        return "-disable";
    case KDrawHelper::StateNormal:
        return "";
    case KDrawHelper::StateHover:
        return "-hover";
    case KDrawHelper::StateDown:
        return "-down";
    case KDrawHelper::StateSelected:
        return "-selected";
    case KDrawHelper::StateFocus:
        return "-focus";
    case KDrawHelper::StateHighlight:
        return "-highlight";
    }
    return "";
}

bool isIgnored(KDrawHelper::State state, const KDrawHelper::KDrawStateIgnoreOptions& ignore)
{
    return (state == KDrawHelper::StateHover && ignore.ignoreHover) ||
           (state == KDrawHelper::StateDown && ignore.ignoreDown) ||
           (state == KDrawHelper::StateFocus && ignore.ignoreFocus) ||
           (state == KDrawHelper::StateSelected && ignore.ignoreSelected);
}

// An option can have several flags at once, so the order of the checks decides. A disabled item
// never looks selected, and one that is pressed while under the mouse gets "-down", not "-hover".
KDrawHelper::State stateOf(QStyle::State state)
{
    if (!(state & QStyle::State_Enabled))
        return KDrawHelper::StateDisable;
    if (state & QStyle::State_Selected)
        return KDrawHelper::StateSelected;
    if (state & QStyle::State_Sunken)
        return KDrawHelper::StateDown;
    if (state & QStyle::State_MouseOver)
        return KDrawHelper::StateHover;
    if (state & QStyle::State_HasFocus)
        return KDrawHelper::StateFocus;
    return KDrawHelper::StateNormal;
}

template<typename Defined>
QString resolvePropertyName(const QString& property, const QString& prefix, const QStyleOption* option,
                            Defined isDefined)
{
    const QString inState = option ? KDrawHelper::attachPropState(property, option) : property;
    // Without a prefix and a suffix there is just one candidate, so the theme isn't asked.
    if (prefix.isEmpty() && inState == property)
        return property;
    for (const QString& candidate : {prefix + inState, prefix + property, inState}) {
        if (isDefined(candidate))
            return candidate;
    }
    // Reached if the theme defines none of the candidates, so a returned name doesn't prove that
    // the property exists.
    return property;
}

} // namespace

namespace KDrawHelper {

QString attachPropState(const QString& property, const QStyleOption* option,
                        const KDrawStateIgnoreOptions& ignore)
{
    return attachPropState(property, stateOf(option->state), ignore);
}

QString attachPropState(const QString& property, State state, const KDrawStateIgnoreOptions& ignore)
{
    return isIgnored(state, ignore) ? property : property + QLatin1String(stateSuffix(state));
}

QString tryGetColorPropertyName(const QString& themeClass, const QString& property, const QString& prefix,
                                const QStyleOption* option)
{
    return resolvePropertyName(property, prefix, option, [&themeClass](const QString& name) {
        return getColorFromTheme(themeClass, name, QColor()).isValid();
    });
}

QString tryGetHintPropertyName(const QString& themeClass, const QString& property, const QString& prefix,
                               const QStyleOption* option)
{
    return resolvePropertyName(property, prefix, option, [&themeClass](const QString& name) {
        // InvalidHint stands for a missing value here, so a hint that is set to it counts as
        // undefined.
        return getHintFromTheme(themeClass, name, InvalidHint) != InvalidHint;
    });
}

} // namespace KDrawHelper
