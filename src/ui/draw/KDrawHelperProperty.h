#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QString>

class QStyleOption;

// The names of theme properties in different states, such as "background" and "background-hover".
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

// Returns the name with the suffix of the option's state. If that state is ignored, returns the plain name.
CORVANE_EXPORT QString attachPropState(const QString& property, const QStyleOption* option,
                                       const KDrawStateIgnoreOptions& ignore = {});
CORVANE_EXPORT QString attachPropState(const QString& property, State state,
                                       const KDrawStateIgnoreOptions& ignore = {});

// Returns the first of these names that the theme defines for the class: `property` with `prefix` and the
// state, with `prefix`, with the state, or alone.
CORVANE_EXPORT QString tryGetColorPropertyName(const QString& themeClass, const QString& property,
                                               const QString& prefix, const QStyleOption* option = nullptr);
CORVANE_EXPORT QString tryGetHintPropertyName(const QString& themeClass, const QString& property,
                                              const QString& prefix, const QStyleOption* option = nullptr);

} // namespace KDrawHelper
