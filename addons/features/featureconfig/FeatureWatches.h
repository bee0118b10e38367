#pragma once

#include "services/remoteconfig/KTesselData.h"

#include <QObject>
#include <QPointer>
#include <QVector>

#include <functional>

// Who wants to hear of which modules and groups.
class Q_DECL_EXPORT FeatureWatches
{
public:
    using Find = std::function<QSharedPointer<KTesselData>(qint64 projectId, qint64 id)>;

    // Members are named as SLOT() does.
    void add(qint64 projectId, qint64 id, QObject* receiver, const QString& member, const Find& find);
    void remove(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    // Tells everybody whose data isn't what it was.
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
