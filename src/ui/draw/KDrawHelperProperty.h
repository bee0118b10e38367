#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QString>

class QStyleOption;

// The names under which a theme keeps a property's looks: "background", "background-hover" and so on.
namespace KDrawHelper {

enum State {
    StateDisable = -1,
    StateNormal,
    StateHover,
    StateDown,
    StateSelected,
    StateFocus,
    StateHighlight,
};

// The name with the suffix of the state. A state that is ignored gives the plain name, and not the next
// state's.
CORVANE_EXPORT QString attachPropState(const QString& property, const QStyleOption* option,
                                       const KDrawStateIgnoreOptions& ignore = {});
CORVANE_EXPORT QString attachPropState(const QString& property, State state,
                                       const KDrawStateIgnoreOptions& ignore = {});

// The first of these that the theme defines for the class: the prefixed name in the option's state, the
// prefixed name, the name in that state, the name.
CORVANE_EXPORT QString tryGetColorPropertyName(const QString& themeClass, const QString& property,
                                               const QString& prefix, const QStyleOption* option = nullptr);
CORVANE_EXPORT QString tryGetHintPropertyName(const QString& themeClass, const QString& property,
                                              const QString& prefix, const QStyleOption* option = nullptr);

} // namespace KDrawHelper
