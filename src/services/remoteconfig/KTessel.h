#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QJsonObject>
#include <QList>
#include <QObject>
#include <QSharedPointer>

#include <functional>
#include <map>
#include <memory>
#include <string>

class KTesselData;
class KTesselDataEx;

namespace kzw {

// The projects that configure features: 60, 119 and 128, in this order. Any other value means the first one.
enum class ProjectType : int {
    Default = 0,
    Second = 1,
    Third = 2,
};

// Returns the project's ID.
CORVANE_EXPORT int projectId(ProjectType type);

} // namespace kzw

// The remote configuration of features: which ones are enabled for this machine and user, and with which
// values. It consists of projects, which contain modules and groups of modules with their own IDs. The
// application object owns the only instance. Values can be read from any thread; all other functions are for
// the GUI thread only.
//
// Watches call a slot of their receiver, whose name is written as by SLOT(). The slot's first parameter is
// the project's ID. It can have a second one, the module's ID.
class CORVANE_EXPORT KTessel : public QObject
{
    Q_OBJECT

public:
    static constexpr int k_defalutProjectId = 60;

    // A message about changes that the configuration's servers have sent.
    struct PendingMessage
    {
        std::map<std::string, std::string> parameters;
        QByteArray payload;
    };

    // Returns the only instance, or null if there is no application object.
    static KTessel* getInstance();

    // Calls `member` when the default project is initialised. Functions without projectId always use that
    // project.
    void addInitFinishedWatch(QObject* receiver, const QString& member);
    void addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member);
    // Calls `member` when the data of a module or group becomes available or changes.
    void addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    void addWatch(qint64 id, QObject* receiver, const QString& member);
    void removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    void removeWatch(qint64 id, QObject* receiver, const QString& member);

    // Returns a module or group by its ID. Returns null if it doesn't exist or the project isn't initialised
    // yet.
    QSharedPointer<KTesselData> getData(qint64 projectId, qint64 id) const;
    QSharedPointer<KTesselData> getData(qint64 id) const;
    // Returns a module or group with the description that it was selected for, or null if there is none.
    QSharedPointer<KTesselDataEx> getDataEx(qint64 projectId, qint64 id) const;
    QSharedPointer<KTesselDataEx> getDataEx(qint64 id) const;
    // Returns the values of the first module in the group.
    QJsonObject getMostApplicableGroupConfig(qint64 projectId, qint64 groupId) const;
    // Returns the values of the group that the servers have assigned to functionKey.
    QJsonObject getHexfoldConfig(const QString& functionKey, kzw::ProjectType type) const;

    bool hasInitFinished() const;
    bool hasInitFinished(qint64 projectId) const;
    // Sets `known` to whether the project is initialised, and dataAvailable to whether it has data.
    void checkProjectInited(int projectId, bool& known, bool& dataAvailable) const;
    // Calls `callback` each time that a project is initialised, until `context` is deleted.
    void subscribeProjectInit(int projectId, QObject* context,
                              const std::function<void(int, bool)>& callback);

    // Passes a message from the configuration's servers to the add-ons. Stores it until they are loaded.
    void pushMessage(const std::map<std::string, std::string>& parameters, const QByteArray& payload);

    // Returns the translation for `placeholder`, or defaultText if there is none.
    QString translateContext(const QString& placeholder, kzw::ProjectType type,
                             const QString& defaultText) const;
    // Returns the name of the field that contains the translations of fieldName.
    static QString i18nFieldName(const QString& fieldName);
    // Returns a translation from the configuration centre, where it is stored for programs that start before
    // the remote configuration is available.
    QString getI18nCacheFromConfigCenter(const QString& key) const;
    // Stores the current translations for getI18nCacheFromConfigCenter().
    void setI18nCacheToConfigCenter(const QString& key, kzw::ProjectType type);

Q_SIGNALS:
    // Emitted when the add-on has been loaded.
    void ktesselSdkLoaded();
    // Emitted when a project has been initialised. Can be emitted on any thread.
    void projectInited(qint64 projectId, bool dataAvailable);

private Q_SLOTS:
    void onThreadTiming_Init();
    void clean();
    void onLoginStatusChanged();
    void onInitFinished(qint64 projectId);
    void onProjectInited(qint64 projectId, bool dataAvailable);

private:
    friend class KCoreApplication;
    explicit KTessel(QObject* parent);
    ~KTessel() override;

    void doInit();
    void endInitWithoutAddOn();
    void loadTessel();
    void initTessel();
    void pushPendingMessages();
    QJsonObject getMostApplicableKtesselConfig(qint64 projectId, qint64 groupId) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
