#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>
#include <QObject>

#include <memory>

// What the plug-ins of a program are and how far they have come, for the user's other programs. Each program
// has one text of its own, which is gone when it ends. One thread at a time.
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

    // What the program of that name publishes; empty when it doesn't run.
    QList<Record> recordsOf(const QString& host) const;
    // The first of that name, in whatever version.
    bool getPluginAttrBySharedMemory(const QString& host, const QString& name, Attribute& attribute) const;
    // Of this program. The state of a version never goes back. A full memory begins anew with this record.
    bool writeToSharedMemory(const Attribute& attribute, int state);
    // Nothing of this process is published any more.
    void clear();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
