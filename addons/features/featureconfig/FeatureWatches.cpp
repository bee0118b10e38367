/*
 * Remembers the last data of each watch and calls the receiver when a new lookup gives something
 * different. The caller supplies the lookup as a function, which is used during the call and not
 * stored.
 */
#include "FeatureWatches.h"

#include "services/remoteconfig/KHexfoldDataImpl.h"
#include "services/remoteconfig/WatchCall.h"

#include <algorithm>

static bool areEqual(const QSharedPointer<KTesselData>& first, const QSharedPointer<KTesselData>& second)
{
    return corvane::isEqualHexfoldDataImpl(first.dynamicCast<KHexfoldDataImpl>(),
                                           second.dynamicCast<KHexfoldDataImpl>());
}

void FeatureWatches::add(qint64 projectId, qint64 id, QObject* receiver, const QString& member,
                         const Find& find)
{
    if (!receiver)
        return;
    // Adding the same watch twice leaves one, with the current data as its new starting point.
    // This also drops the watches of deleted receivers.
    remove(projectId, id, receiver, member);
    m_watches.append({projectId, id, receiver, member, find(projectId, id)});
}

void FeatureWatches::remove(qint64 projectId, qint64 id, QObject* receiver, const QString& member)
{
    const auto isOver = [&](const Watch& watch) {
        return !watch.receiver || (watch.projectId == projectId && watch.id == id &&
                                   watch.receiver == receiver && watch.member == member);
    };
    m_watches.erase(std::remove_if(m_watches.begin(), m_watches.end(), isOver), m_watches.end());
}

void FeatureWatches::check(const Find& find)
{
    // Collected first, because a receiver may add and remove watches.
    QVector<Watch> changed;
    for (Watch& watch : m_watches) {
        const QSharedPointer<KTesselData> data = find(watch.projectId, watch.id);
        // Stores the new data and compares it with the old in one step, so a change is reported
        // once.
        if (areEqual(std::exchange(watch.data, data), data))
            continue;
        changed << watch;
    }
    for (const Watch& watch : qAsConst(changed)) {
        // Tested again here, because a receiver called earlier in this loop may have deleted this
        // one.
        if (watch.receiver)
            corvane::callWatch(watch.receiver, watch.member, watch.projectId, watch.id);
    }
}
