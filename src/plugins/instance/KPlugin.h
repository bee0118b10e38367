#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QStringList>
#include <QVariant>

class IRunner;
class KPluginPrivate;
struct Attribute;
struct KDownloadErrorInfo;

// One version of a plug-in: finds a usable copy on this machine or downloads one, proves it, and runs it. The
// plug-in manager owns it for the life of the process; it belongs to the manager's thread.
//
// How a load ends, for everybody: load() answers where the plug-in stands when it returns. Loaded and Invalid
// are the end; no signal follows. Loading always ends in exactly one of loadSuccess, loadFailed and
// loadCanceled. Who waits connects before calling load, takes the first outcome, disconnects and reports
// once.
class CORVANE_EXPORT KPlugin : public QObject
{
    Q_OBJECT

public:
    enum State { Uninit, Initialized, Loading, Loaded, Invalid };
    Q_ENUM(State)

    // Who asks for a load, and why; both only travel into logs and reports.
    enum CallSource {
        Call_Unknow,
        Call_Proxycommand,
        Call_Appframework,
        Call_Pluginrunner,
        Call_Pluginmonitor,
        Call_Pluginloader,
        Call_Libraries,
        Call_Custom,
        Call_PluginObject,
        Call_Dependloader
    };
    Q_ENUM(CallSource)
    enum DownloadReason {
        UnknowReason,
        AutoMode,
        AutoUpgrade,
        HotUpgrade,
        UserClick,
        CustomOnDemand,
        CustomAcceptControl,
        PluginDepends
    };
    Q_ENUM(DownloadReason)

    enum LoadOption : uint {
        Option_Default = 0,
        Option_OnlyLocal = 1,         // looks for a local copy within the call and never waits for a download
        Option_NoFallback = 2,        // takes no older copy instead
        Option_Online = 4,            // keeps its files in memory
        Option_NotDownloadRemote = 8, // downloads nothing from the remote servers
    };
    enum LoadMode : uint { Load_Auto, Load_Manual };
    enum RunStatus { Run_None, Run_Succeed, Run_Running, Run_Failed };
    Q_ENUM(RunStatus)

    // With allowFallback an older copy is used as long as this version isn't there.
    KPlugin(const Attribute& attribute, bool allowFallback);
    ~KPlugin() override;

    State load(uint options, uint loadMode);
    State state() const;
    void cancel();
    // Gives the installed copy up: it isn't used again.
    void abandon();

    void setLoadScene(uint callSource, uint downloadReason);
    // Whether the user asked for the current load.
    bool touchByManual() const;
    bool isOnlinePlugin() const;
    // Whether it was installed with the suite.
    bool isSetupPlugin() const;

    QVariant getProp(const char* name) const;
    // False for anything but "currentUrl" and "currentUrlSize"; the value is kept all the same.
    bool setProp(const char* name, const QVariant& value);

    static QString convertState(State state);
    static State convertState(const QString& name);

    // Folders and files of the copy in use; empty unless it is Loaded.
    QString localPath() const;
    QString resourcePath() const;
    QString frameworkFilePath(const QString& relativePath) const;
    QString resourceFilePath(const QString& relativePath) const;
    bool getLocalAttr(Attribute& attribute) const;

    // What it offers, once it is Loaded.
    bool isSupportFeature(const QString& name) const;
    // Whether the plug-ins that it needs are there, with what it needs of them.
    bool isDependsSatisfied() const;
    // Those that have to be there before it loads.
    const QStringList& getWaitResourcePluginList() const;

    // The files of an online plug-in.
    QMap<QString, QByteArray> getOnlineData() const;
    QByteArray getOnlineData(const QString& key) const;
    QStringList getOnlineDataKey() const;

    // Loads the plug-in if it has to and starts it; runFinish tells how that ended.
    uint run(const QVariantMap& context);
    bool runSucceed() const;
    QVariantMap runContext() const;
    IRunner* getRunner() const;
    void setRunner(IRunner* runner);
    void invokeWebPluginApi(const QVariantMap& parameters);
    void addNameSpaceTojs();

    QString getDownloadErrlog() const;
    KDownloadErrorInfo getDownloadErrorInfo() const;

public Q_SLOTS:
    void onRunPluginFinished(KPlugin::RunStatus status);

Q_SIGNALS:
    void loadSuccess();
    void loadFailed();
    void loadCanceled();
    void loadProgress(qint64 total, qint64 received);
    void runFinish(bool ok);
    void invoke(QVariantMap parameters);
    // The program ends, and what the plug-in runs with it.
    void beforeQuit();
    void attrState(uint state);

private:
    friend class KPluginListParser;
    friend class KPluginAbilityDepender;

    // Called by the list that the plug-in stands in, when it takes it in and when it drops it.
    bool init();
    void term();

    // The value holds a KPluginAbilityInfo.
    bool isSupportDependAbility(const QVariant& ability) const;

    KPluginPrivate* const d; // a child of this object
};
