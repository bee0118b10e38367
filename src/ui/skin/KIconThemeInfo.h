#pragma once

#include <QString>

// An icon theme that the user can choose.
class KIconThemeInfo
{
public:
    KIconThemeInfo(const QString& name, const QString& displayName, const QString& thumbPath)
        : m_name(name)
        , m_displayName(displayName)
        , m_thumbPath(thumbPath)
    {}

    QString name() const { return m_name; }
    QString displayName() const { return m_displayName; }
    QString thumbPath() const { return m_thumbPath; }

private:
    QString m_name;
    QString m_displayName;
    QString m_thumbPath;
};
