#pragma once

#include <QByteArray>
#include <QString>
#include <QStringList>

// Where reports wait until the server has them, one file each. All programs of the user share the folder;
// what one leaves behind the next one sends.
class EventFolder
{
public:
    explicit EventFolder(const QString& path);

    // Of a machine that is never online the oldest reports go first.
    void store(const QByteArray& report);
    // Paths, the oldest first.
    QStringList reports() const;

private:
    const QString m_path;
};
