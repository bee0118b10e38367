#pragma once

#include "ui/draw/KDrawHelperArguments.h"

#include <QGradient>
#include <QStyle>

class QStyleOption;

// Colours that a caller brings himself. One that he didn't give is the normal one.
struct StateColors
{
    QColor normal, hover, down, disabled;

    QColor ofState(const QStyleOption* option) const;
};

// What the theme says about a background and its border, with what the caller brings himself taken into
// account. Lives for one drawing call.
class ThemedValues
{
public:
    ThemedValues(const QString& themeClass, const QStyleOption* option,
                 const KDrawHelper::KDrawBackGroundExArgs& args);

    int hint(const QString& name, int fallback, int ownFallback) const;
    int roundFlags() const;
    int radius() const;
    int borderWidth(const QString& name) const;

    // Blended toward the hover colour while a hover animation runs.
    QColor backgroundColor(const QString& name) const;
    QColor borderColor(const QString& name) const;
    // No gradient when there is a plain colour instead.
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
