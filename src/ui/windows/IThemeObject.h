#pragma once

#include <QObject>

// An object whose look depends on a theme class that can be set. If none is set, the class is named after the
// object's C++ class, or after its nearest base class that the theme has.
class IThemeObject
{
public:
    virtual ~IThemeObject() = default;
    virtual QString getThemeClass() const = 0;
    virtual void setThemeClass(const QString& themeClass) = 0;
};

Q_DECLARE_INTERFACE(IThemeObject, "IThemeObject")
