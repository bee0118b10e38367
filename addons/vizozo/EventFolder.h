#pragma once

#include <QByteArray>
#include <QString>
#include <QStringList>

// Stores reports until the server has received them, each in a file. All programs of the user share the
// folder, so a program also sends reports that another one has left.
class EventFolder
{
public:
    explicit EventFolder(const QString& path);

    // Stores a report. If there are too many or they are too large, for example because the machine is never
    // online, deletes the oldest ones.
    void store(const QByteArray& report);
    // Returns the paths of all reports, beginning with the oldest.
    QStringList reports() const;

private:
    const QString m_path;
};
