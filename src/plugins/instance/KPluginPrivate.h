#pragma once

#include "platform/UseLock.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginAbilityDepender.h"
#include "plugins/instance/KPluginLoadLock.h"
#include "plugins/instance/PluginDownload.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginRun.h"
#include "runtime/threads/OwnedTasks.h"

#include <QElapsedTimer>
#include <QMap>
#include <QPointer>

#include <mutex>

class KPluginAbilityProvider;
class KPluginContext;
class KPluginPoolStorage;

// Forwards the signals of the add-on's object that has taken over a download, for one load. After this object
// is deleted, the load gets no more signals, not even pending ones.
class DistributedDownload : public QObject
{
    Q_OBJECT

Q_SIGNALS:
    void finished(bool ok, const QString& message);
    void progress(qint64 received, qint64 total);
};

// The state of one plug-in, and its loads: chooses the copy to use, downloads one if there is none, and knows
// what the copy contains. Owned by its KPlugin. Each load has a number; work that an earlier load has left
// running changes nothing.
class KPluginPrivate : public QObject
{
    Q_OBJECT

public:
    KPluginPrivate(KPlugin* plugin, const Attribute& attribute, bool allowFallback);
    // Waits for work that runs in the background.
    ~KPluginPrivate() override;

    KPlugin::State state() const;
    bool init();
    void term();
    KPlugin::State load(uint options, uint loadMode);
    void cancel();
    void abandon();
    void setLoadScene(uint callSource, uint downloadReason);

    QVariant prop(const char* name) const;
    bool setProp(const char* name, const QVariant& value);

    QString localPath() const;
    QString resourcePath() const;
    QString frameworkFilePath(const QString& relativePath) const;
    QString resourceFilePath(const QString& relativePath) const;
    bool getLocalAttr(Attribute& attribute) const;
    QMap<QString, QByteArray> getOnlineData() const;
    QByteArray getOnlineData(const QString& key) const;
    QStringList getOnlineDataKey() const;

    // Returns null until the plug-in is Loaded.
    KPluginAbilityProvider* abilityProvider();

    bool touchByManual() const { return m_loadMode & KPlugin::Load_Manual; }
    bool isOnlinePlugin() const;
    bool isSetupPlugin() const { return m_attribute.url == "localsetup"; }

    KPlugin* const q;
    PluginRun running;
    KPluginAbilityDepender abilityDepender;
    KDownloadErrorInfo downloadErrorInfo() const { return m_download.errorInfo; }
    QString downloadErrlog;

private:
    struct Copy; // a copy that a load has chosen
    struct Choice;

    void tryLoad();
    void doPreLoad();
    static Copy chooseCopy(const Choice& choice);
    bool mayFallBack() const;
    QString olderCopy() const;
    void setCopy(const Copy& copy);
    void takeCopy(const Copy& copy);
    void doLoad();
    void accept();
    void downloadDepends();
    // Emits loadFailed(), except within load(), whose caller gets the state.
    void fail();
    void leaveLoading(KPlugin::State state);
    void clearLater();
    // Replaces the installed copy with a newer package, if the service that assigns the package's address has
    // one.
    void renew();
    void loadAgainLater();
    PluginDownload::Load downloadLoad() const;
    void finishedDownload(bool ok, const QString& message);
    void reportLoadScene() const;

    // Lets an add-on's object take over the download. Returns false if there is none.
    bool createPluginTask();
    void onDistributeFinished(bool ok, const QString& message);
    KPluginContext* getPluginContext();

    const Attribute m_attribute;
    const bool m_allowFallback;
    // Guards the state, the copy and its abilities. Never held while a signal is emitted.
    mutable std::mutex m_mutex;
    KPlugin::State m_state = KPlugin::Uninit;
    std::shared_ptr<KPluginPoolStorage> m_storage;
    std::unique_ptr<KPluginAbilityProvider> m_abilityProvider;
    bool m_hasOldPlugin = false;

    uint m_options = 0;
    uint m_loadMode = 0;
    uint m_callSource = 0;
    uint m_downloadReason = 0;
    int m_loadNumber = 0;
    platform::UseLock m_use; // marks the copy as in use, so that no program replaces it
    bool m_isInsideLoad = false;
    bool m_isTerminated = false;
    bool m_isAbandoned = false;
    bool m_isRenewing = false; // whether a complete copy is being replaced by a newer package
    LoadTimes m_times;
    QElapsedTimer m_sinceLoad;
    KPluginLoadLock m_loadLock{this};
    PluginDownload m_download;
    KPluginContext* m_context = nullptr;
    QPointer<QObject> m_pluginTask;
    std::unique_ptr<DistributedDownload> m_distributed;
    int m_distributerProblem = 0; // why no add-on has taken over the download, for reports

    // Declared last, so that it is destroyed first.
    OwnedTasks m_tasks{this};
};
