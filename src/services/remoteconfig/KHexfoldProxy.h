#pragma once

#include "services/remoteconfig/KIFilterManager.h"
#include "services/remoteconfig/KTessel.h"

#include <memory>

class KIHexfoldSharedData;

// KTessel's counterpart for the projects of the add-on "khexfold", whose data all programs read from the
// configuration centre. The add-on itself is asked for nothing but watches. One a process, as long as that
// add-on is used.
class CORVANE_EXPORT KHexfoldProxy : public QObject
{
    Q_OBJECT

public:
    KHexfoldProxy();
    ~KHexfoldProxy() override;

    // Ends the initialisation of its projects, also where there is no add-on.
    void loadHexfoldManager();
    void endInit();
    void addTesselInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& slot);
    void addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot);
    void removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot);

    bool hasInitFinished(qint64 projectId) const;
    // Leaves both as they are for a project of the other add-on.
    void checkProjectInited(qint64 projectId, bool& known, bool& dataAvailable) const;
    void subscribeTesselProjectInit(qint64 projectId, QObject* context,
                                    const std::function<void(int, bool)>& callback);

    QSharedPointer<KTesselData> getTesselData(qint64 projectId, qint64 moduleId);
    QSharedPointer<KTesselDataEx> getTesselDataEx(qint64 projectId, qint64 moduleId);
    QJsonObject getMostApplicableGroupConfig(qint64 projectId, qint64 groupId) const;
    QJsonObject getHexfoldConfig(const QString& functionKey, kzw::ProjectType type) const;
    QString translateContext(const QString& placeholder, kzw::ProjectType type,
                             const QString& defaultText) const;
    QVariantMap translationsMap(const QString& placeholder, kzw::ProjectType type) const;

    void pushMessage(const std::map<std::string, std::string>& message);
    void pushMessage(QList<KTessel::PendingMessage> messages);

    void clean();
    void clearCache(qint64 projectId);
    void cleanDataCache();
    QSharedPointer<KIHexfoldSharedData> sharedData(const QString& name);
    QSharedPointer<KIFilterManager> filterManager() const;

    static bool isAnalysisModeOn();
    // 0 for one of the other add-on.
    qint64 servedProjectId(qint64 projectId) const;
    void triggerTesselProjectDataArrivedInited(qint64 projectId);

Q_SIGNALS:
    void sigTesselProjectInitFinished(qint64 projectId);
    void sigTesselProjectDataArrivedInited(qint64 projectId, bool dataAvailable);

private Q_SLOTS:
    // For the add-on.
    void onTesselProjectInitFinished(qint64 projectId);
    void onTesselProjectDataArrivedInited(qint64 projectId, bool dataAvailable);

private:
    void handOverWatches();

    struct Private;
    const std::unique_ptr<Private> d;
};

// Made by the first question; null when the add-on isn't used, and once it has been released for good.
CORVANE_EXPORT KHexfoldProxy* hexfoldProxyInstance();
void hexfoldProxyRelease();

namespace corvane {

// All of them null, or nothing, without the proxy.
CORVANE_EXPORT QSharedPointer<KIFilterManager> filterManager();
CORVANE_EXPORT void clearKHexfoldDataCache(qint64 projectId);
CORVANE_EXPORT QSharedPointer<KIHexfoldSharedData> hexfoldSharedData(const QString& name);

} // namespace corvane
