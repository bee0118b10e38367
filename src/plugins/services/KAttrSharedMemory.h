#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>
#include <QObject>

#include <memory>

// Shares the records and states of a program's plug-ins with the user's other programs. Each program
// publishes its own list, which disappears when the program ends. Use from one thread at a time.
class CORVANE_EXPORT KAttrSharedMemory : public QObject
{
    Q_OBJECT

public:
    struct Record
    {
        Attribute attribute;
        int state = -1;
    };

    explicit KAttrSharedMemory(QObject* parent = nullptr);
    ~KAttrSharedMemory() override;

    // Returns the records that the program publishes, or an empty list if it isn't running.
    QList<Record> recordsOf(const QString& host) const;
    // Reads the first record with the plug-in's name, whatever its version.
    bool getPluginAttrBySharedMemory(const QString& host, const QString& name, Attribute& attribute) const;
    // Publishes a record of this program. The state of a version never decreases. If the memory is full,
    // replaces all records with this one.
    bool writeToSharedMemory(const Attribute& attribute, int state);
    // Removes everything that this process has published.
    void clear();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
