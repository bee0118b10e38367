#pragma once

#include "featureconfig/FeatureSource.h"
#include "featureconfig/FeatureWatches.h"
#include "services/remoteconfig/KHexfoldManager.h"

#include <QSet>

// GUI thread.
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
    // One at a time for each; what comes meanwhile begins another one.
    QSet<qint64> m_running;
    QSet<qint64> m_wanted;
};
