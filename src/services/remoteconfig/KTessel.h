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

// Who configures: the projects 60, 119 and 128, in this order. Any other value means the first.
enum class ProjectType : int {
    Default = 0,
    Second = 1,
    Third = 2,
};

CORVANE_EXPORT int projectId(ProjectType type);

} // namespace kzw

// The remote configuration of features: which are on for this machine and user, and with what values. It
// comes in projects, and in these as modules and groups of modules with ids of their own. The application
// object owns the one client. Questions from any thread, all else on the GUI thread.
//
// Watches name a slot of their receiver as SLOT() does; with a project id alone, or with one and the
// module's.
class CORVANE_EXPORT KTessel : public QObject
{
    Q_OBJECT

public:
    static constexpr int k_defalutProjectId = 60;

    // News from the configuration's servers, as they push them.
    struct PendingMessage
    {
        std::map<std::string, std::string> parameters;
        QByteArray payload;
    };

    // Null without an application object.
    static KTessel* getInstance();

    // All forms without a project mean the default one.
    void addInitFinishedWatch(QObject* receiver, const QString& member);
    void addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member);
    // Hears when the data of a module or group arrives or changes.
    void addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    void addWatch(qint64 id, QObject* receiver, const QString& member);
    void removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member);
    void removeWatch(qint64 id, QObject* receiver, const QString& member);

    // Null where there is none, also as long as the project isn't initialised.
    QSharedPointer<KTesselData> getData(qint64 projectId, qint64 id) const;
    QSharedPointer<KTesselData> getData(qint64 id) const;
    QSharedPointer<KTesselDataEx> getDataEx(qint64 projectId, qint64 id) const;
    QSharedPointer<KTesselDataEx> getDataEx(qint64 id) const;
    // The values of the group's first module.
    QJsonObject getMostApplicableGroupConfig(qint64 projectId, qint64 groupId) const;
    // The values behind a name that the servers give to a group.
    QJsonObject getHexfoldConfig(const QString& functionKey, kzw::ProjectType type) const;

    bool hasInitFinished() const;
    bool hasInitFinished(qint64 projectId) const;
    void checkProjectInited(int projectId, bool& known, bool& dataAvailable) const;
    // The callback hears of every project, each time that one has been initialised; it lives as long as the
    // context.
    void subscribeProjectInit(int projectId, QObject* context,
                              const std::function<void(int, bool)>& callback);

    void pushMessage(const std::map<std::string, std::string>& parameters, const QByteArray& payload);

    QString translateContext(const QString& placeholder, kzw::ProjectType type,
                             const QString& defaultText) const;
    static QString i18nFieldName(const QString& fieldName);
    // Translations that were put aside for programs that start before the configuration is there.
    QString getI18nCacheFromConfigCenter(const QString& key) const;
    void setI18nCacheToConfigCenter(const QString& key, kzw::ProjectType type);

Q_SIGNALS:
    void ktesselSdkLoaded();
    // From any thread.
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
    void registerJsApi();
    void pushPendingMessages();
    QJsonObject getMostApplicableKtesselConfig(qint64 projectId, qint64 groupId) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
