#pragma once

#include "services/remoteconfig/KTesselData.h"

#include <QObject>
#include <QPointer>
#include <QVector>

#include <functional>

// Stores which receivers are notified of changes to which modules and groups.
class Q_DECL_EXPORT FeatureWatches
{
public:
    using Find = std::function<QSharedPointer<KTesselData>(qint64 projectId, qint64 id)>;

    // Adds a receiver. `member` has the form that SLOT() returns.
    void add(qint64 projectId, qint64 id, QObject* receiver, const QString& member, const Find& find);
    void remove(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    // Notifies the receivers whose data has changed.
    void check(const Find& find);

private:
    struct Watch
    {
        qint64 projectId;
        qint64 id;
        QPointer<QObject> receiver;
        QString member;
        QSharedPointer<KTesselData> data;
    };

    QVector<Watch> m_watches;
};
