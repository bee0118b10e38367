#pragma once

#include "ui/draw/KDrawHelperArguments.h"

#include <QGradient>
#include <QStyle>

class QStyleOption;

// A caller's own colours. A state without a colour has the normal one.
struct StateColors
{
    QColor normal, hover, down, disabled;

    QColor ofState(const QStyleOption* option) const;
};

// The theme's values for a background and its border, combined with the caller's own. Exists during one
// drawing call.
class ThemedValues
{
public:
    ThemedValues(const QString& themeClass, const QStyleOption* option,
                 const KDrawHelper::KDrawBackGroundExArgs& args);

    int hint(const QString& name, int fallback, int ownFallback) const;
    int roundFlags() const;
    int radius() const;
    int borderWidth(const QString& name) const;

    // Returns the colour, blended with the hover colour during a hover animation.
    QColor backgroundColor(const QString& name) const;
    QColor borderColor(const QString& name) const;
    // Returns the gradient, or none if there is a plain colour.
    QGradient backgroundGradient(const QString& name) const;

private:
    bool usesOwnColors() const { return m_args.colorArgs.useColorArgs; }
    bool isHoverAnimated() const;
    QString inState(const QString& name) const;
    QColor color(const QString& name, const QColor& fallback) const;
    QColor colorInState(const QString& name, const QColor& fallback, const StateColors& own,
                        const KDrawHelper::KDrawStateIgnoreOptions& ignore) const;
    StateColors ownBackground() const;
    StateColors ownBorder() const;

    const QString& m_themeClass;
    const QStyleOption* m_option;
    const KDrawHelper::KDrawBackGroundExArgs& m_args;
};
