#pragma once

#include "featureconfig/FeatureSource.h"
#include "featureconfig/FeatureWatches.h"
#include "services/remoteconfig/KHexfoldManager.h"

#include <QSet>

// Publishes the remote configuration for all programs of the user. GUI thread only.
class HexfoldManager : public QObject, public KHexfoldManager
{
    Q_OBJECT

public:
    void init() override;
    void clean() override;
    void addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot) override;
    void removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot) override;
    void pushMessages(QList<KTessel::PendingMessage>& messages) override;
    void pushMessage(const std::map<std::string, std::string>& message) override;

private:
    void publishAll();
    void publish(qint64 projectId);
    void onPublished(qint64 projectId);
    FeatureWatches::Find finder() const;

    QPointer<FeatureSource> m_source;
    FeatureWatches m_watches;
    // The projects that are being published. For each, only one task runs at a time.
    QSet<qint64> m_running;
    // The projects that must be published again when their current task has finished.
    QSet<qint64> m_wanted;
};
