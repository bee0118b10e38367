#pragma once

#include "services/remoteconfig/KIFilterManager.h"
#include "services/remoteconfig/KTessel.h"

#include <memory>

class KIHexfoldSharedData;

// Reads the projects of the remote configuration that the add-on "khexfold" provides; KTessel uses it. All
// programs read the data from the configuration centre, and the add-on only notifies them of changes. One
// instance for each process, while the add-on is used.
class CORVANE_EXPORT KHexfoldProxy : public QObject
{
    Q_OBJECT

public:
    KHexfoldProxy();
    ~KHexfoldProxy() override;

    // Loads the add-on and finishes the initialisation of its projects, even if there is no add-on.
    void loadHexfoldManager();
    void endInit();
    void addTesselInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& slot);
    void addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot);
    void removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot);

    bool hasInitFinished(qint64 projectId) const;
    // Sets `known` and dataAvailable. Leaves them unchanged if the project belongs to the add-on "ktessel".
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
    // Returns the project's ID, or 0 if it belongs to the add-on "ktessel".
    qint64 servedProjectId(qint64 projectId) const;
    void triggerTesselProjectDataArrivedInited(qint64 projectId);

Q_SIGNALS:
    void sigTesselProjectInitFinished(qint64 projectId);
    void sigTesselProjectDataArrivedInited(qint64 projectId, bool dataAvailable);

private Q_SLOTS:
    // Called by the add-on.
    void onTesselProjectInitFinished(qint64 projectId);
    void onTesselProjectDataArrivedInited(qint64 projectId, bool dataAvailable);

private:
    void handOverWatches();

    struct Private;
    const std::unique_ptr<Private> d;
};

// Returns the only instance, which the first call creates. Returns null if the add-on isn't used or
// hexfoldProxyRelease() has been called.
CORVANE_EXPORT KHexfoldProxy* hexfoldProxyInstance();
void hexfoldProxyRelease();

namespace corvane {

// Returns null without a KHexfoldProxy.
CORVANE_EXPORT QSharedPointer<KIFilterManager> filterManager();
// Does nothing without a KHexfoldProxy.
CORVANE_EXPORT void clearKHexfoldDataCache(qint64 projectId);
// Returns null without a KHexfoldProxy.
CORVANE_EXPORT QSharedPointer<KIHexfoldSharedData> hexfoldSharedData(const QString& name);

} // namespace corvane
