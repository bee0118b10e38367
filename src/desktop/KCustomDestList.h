#pragma once

#include "platform/Export.h"

#include <QList>
#include <QString>

struct KCustomDestItem
{
    QString exe;
    QString arguments; // one line
    QString description;
    QString title;
    QString iconPath;
    int iconIndex = 0;
};

// One program's list: actions of its launcher among the user's own, which begins as a copy of the installed
// one.
class CORVANE_EXPORT KCustomDestList
{
public:
    // The name under which the desktop knows the program.
    explicit KCustomDestList(const QString& appId);

    // What it starts where no launcher of that name is installed.
    QString program;
    QList<KCustomDestItem> recent;
    QList<KCustomDestItem> tasks;

    // Where the user's launcher lies.
    QString path() const;
    bool commitList() const;
    bool deleteList() const;

private:
    const QString m_appId;
};
