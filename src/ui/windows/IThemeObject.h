#pragma once

#include <QObject>

// What takes its look from a theme class that can be chosen. Without one it is that of its own class or of
// the nearest base class that the theme knows.
class IThemeObject
{
public:
    virtual ~IThemeObject() = default;
    virtual QString getThemeClass() const = 0;
    virtual void setThemeClass(const QString& themeClass) = 0;
};

Q_DECLARE_INTERFACE(IThemeObject, "IThemeObject")
