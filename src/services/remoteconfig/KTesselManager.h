#pragma once

#include "services/remoteconfig/KTessel.h"

#include <QVariantMap>

// The interface of the add-on "ktessel", which owns the object. The order of the functions is fixed. Watches
// are called on the receiver's thread.
class KTesselManager
{
public:
    using Callback = std::function<void(int projectId, bool dataAvailable)>;

    virtual ~KTesselManager() = default;

    virtual void init() = 0;
    virtual void addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member) = 0;
    virtual void removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member) = 0;
    // Sets a value that describes the user.
    virtual void setProjectParam(qint64 projectId, const QString& key, const QVariant& value) = 0;
    virtual QSharedPointer<KTesselData> getData(qint64 projectId, qint64 id) = 0;
    virtual QSharedPointer<KTesselData> getData(qint64 id) = 0;
    virtual QSharedPointer<KTesselDataEx> getDataEx(qint64 projectId, qint64 id) = 0;
    virtual QSharedPointer<KTesselDataEx> getDataEx(qint64 id) = 0;
    virtual void addInitFinishedWatch(QObject* receiver, const QString& member) = 0;
    virtual void addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member) = 0;
    virtual bool hasInitFinished() = 0;
    virtual bool hasInitFinished(qint64 projectId) = 0;
    // Calls `callback` for each project that is initialised, including those that already are.
    virtual bool subscribeProjectInit(QObject* context, const Callback& callback) = 0;
    virtual void pushMessage(const std::map<std::string, std::string>& parameters,
                             const QByteArray& payload) = 0;
    virtual void pushMessages(QList<KTessel::PendingMessage>& messages) = 0;
    virtual QString translateContext(const QString& placeholder, qint64 projectId,
                                     const QString& defaultText) = 0;
    // Returns the translations, keyed by language.
    virtual QVariantMap i18nTranslations(const QString& key, qint64 projectId) = 0;
};

// The add-on's function.
extern "C" Q_DECL_EXPORT KTesselManager* GetKTesselManagerInstance();
