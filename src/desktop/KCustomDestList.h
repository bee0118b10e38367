#pragma once

#include "platform/Export.h"

#include <QList>
#include <QString>

// An entry of a jump list.
struct KCustomDestItem
{
    QString exe;
    QString arguments; // one line
    QString description;
    QString title;
    QString iconPath;
    int iconIndex = 0;
};

// The jump list of one program: actions in the program's launcher. They are added to a copy of the installed
// launcher in the user's folder.
class CORVANE_EXPORT KCustomDestList
{
public:
    // appId is the program's name in the desktop.
    explicit KCustomDestList(const QString& appId);

    // The program that the entries start if no launcher with that name is installed.
    QString program;
    QList<KCustomDestItem> recent;
    QList<KCustomDestItem> tasks;

    // Returns the path of the user's launcher.
    QString path() const;
    // Stores the list in the user's launcher, where it replaces the earlier one. Returns false on failure.
    bool commitList() const;
    // Deletes the user's launcher with the list. Returns false if there is none.
    bool deleteList() const;

private:
    const QString m_appId;
};
