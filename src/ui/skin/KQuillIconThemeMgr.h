#pragma once

#include "platform/Export.h"
#include "ui/skin/KIconThemeInfo.h"

#include <QList>
#include <QObject>

#include <functional>

// The icons that the desktop shows for the suite's programs and files. The choice is stored in the settings,
// and a program of the suite applies it.
class CORVANE_EXPORT KQuillIconThemeMgr : public QObject
{
    Q_OBJECT

public:
    explicit KQuillIconThemeMgr(QObject* parent = nullptr);

    QList<KIconThemeInfo> getIconThemeList() const;
    // Returns the chosen theme, initially "default".
    QString getIconTheme() const;
    QString getIconThemePath() const;
    // Stores the choice. `path` is the theme's folder or its file "index.theme".
    bool setIconTheme(const QString& name, const QString& path);

    // Applies the chosen theme to the desktop. The event loop then calls `callback` once, with the theme's
    // name, or with an empty string after a failure. If this object is deleted first, `callback` isn't
    // called.
    void applyIconThemeAsync(const std::function<void(const QString&)>& callback);
};
