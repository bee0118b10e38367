#pragma once

#include "featureconfig/FeatureSource.h"
#include "featureconfig/FeatureWatches.h"
#include "services/remoteconfig/KTesselManager.h"
#include "services/remoteconfig/TargetDescription.h"

#include <QHash>

// Provides the data of the remote configuration. Functions that return data are thread-safe; call all others
// on the GUI thread.
class TesselManager : public QObject, public KTesselManager
{
    Q_OBJECT

public:
    explicit TesselManager(QObject* parent);

    void init() override;
    void addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member) override;
    void removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member) override;
    void setProjectParam(qint64 projectId, const QString& key, const QVariant& value) override;
    QSharedPointer<KTesselData> getData(qint64 projectId, qint64 id) override;
    QSharedPointer<KTesselData> getData(qint64 id) override;
    QSharedPointer<KTesselDataEx> getDataEx(qint64 projectId, qint64 id) override;
    QSharedPointer<KTesselDataEx> getDataEx(qint64 id) override;
    void addInitFinishedWatch(QObject* receiver, const QString& member) override;
    void addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member) override;
    bool hasInitFinished() override;
    bool hasInitFinished(qint64 projectId) override;
    bool subscribeProjectInit(QObject* context, const Callback& callback) override;
    void pushMessage(const std::map<std::string, std::string>& parameters,
                     const QByteArray& payload) override;
    void pushMessages(QList<KTessel::PendingMessage>& messages) override;
    QString translateContext(const QString& placeholder, qint64 projectId,
                             const QString& defaultText) override;
    QVariantMap i18nTranslations(const QString& key, qint64 projectId) override;

private:
    struct InitWatch
    {
        qint64 projectId;
        QPointer<QObject> receiver;
        QString member;
    };
    struct Subscriber
    {
        QPointer<QObject> context;
        Callback callback;
    };

    FeatureWatches::Find finder();
    QVariantMap attributes(qint64 projectId) const;
    void onReady();
    void onChanged();
    void tellInitFinished();
    // Notifies receivers of the projects whose data was added or removed.
    void tellProjects();

    FeatureSource* const m_source;
    const TargetDescription m_description;
    FeatureWatches m_watches;
    QVector<InitWatch> m_initWatches;
    QVector<Subscriber> m_subscribers;
    QMap<qint64, bool> m_toldProjects;

    // Guards all members below.
    mutable std::mutex m_mutex;
    bool m_isReady = false;
    QVariantMap m_attributes;
    QHash<qint64, QVariantMap> m_projectAttributes; // override the common ones
    QHash<QPair<qint64, qint64>, FeatureDocument::Data> m_data;
    int m_generation = 0; // increases with each change of the data
};
