#pragma once

#include "platform/Export.h"
#include "ui/skin/KIconThemeInfo.h"

#include <QList>
#include <QObject>

#include <functional>

// The icons that the desktop shows for the suite's programs and files. The choice is kept in the settings; a
// program of the suite applies it.
class CORVANE_EXPORT KQuillIconThemeMgr : public QObject
{
    Q_OBJECT

public:
    explicit KQuillIconThemeMgr(QObject* parent = nullptr);

    QList<KIconThemeInfo> getIconThemeList() const;
    // "default" until another one is chosen.
    QString getIconTheme() const;
    QString getIconThemePath() const;
    // The path is the theme's folder, or its file "index.theme".
    bool setIconTheme(const QString& name, const QString& path);

    // Brings the chosen theme to the desktop. The callback comes once, from the event loop, with the theme's
    // name, or an empty one when that failed; not at all when this object goes before.
    void applyIconThemeAsync(const std::function<void(const QString&)>& callback);
};
