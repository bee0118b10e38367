#pragma once

#include "services/remoteconfig/KTessel.h"

// What the add-on "khexfold" gives to a program, in the order of its functions. It leaves the data in the
// configuration centre for everybody, and tells KHexfoldProxy by its slots when a project's data arrives.
class KHexfoldManager
{
public:
    virtual ~KHexfoldManager() = default;

    virtual void init() = 0;
    virtual void clean() = 0;
    virtual void addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot) = 0;
    virtual void removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot) = 0;
    virtual void pushMessages(QList<KTessel::PendingMessage>& messages) = 0;
    virtual void pushMessage(const std::map<std::string, std::string>& message) = 0;
};

// What the add-on exports as "createHexfoldManager" and "deleteHexfoldManager".
using CreateHexfoldManager = KHexfoldManager* (*)();
using DeleteHexfoldManager = void (*)();
