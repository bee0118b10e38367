#pragma once

#include "services/remoteconfig/KTessel.h"

// The interface of the add-on "khexfold". The order of the functions is fixed. The add-on writes the data to
// the configuration centre for all programs, and calls slots of KHexfoldProxy when a project's data is
// available.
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

// The add-on's functions.
extern "C" {
Q_DECL_EXPORT KHexfoldManager* createHexfoldManager();
Q_DECL_EXPORT void deleteHexfoldManager();
}
