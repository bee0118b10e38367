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

// One version of a plug-in. Finds a usable copy on this machine or downloads one, verifies it and runs it.
// Owned by the plug-in manager until the process ends; use it on the manager's thread.
//
// load() returns the plug-in's state. Loaded and Invalid are final: no signal follows. Loading is followed by
// exactly one of loadSuccess(), loadFailed() and loadCanceled(). To wait for the result, connect to these
// signals before you call load(), and disconnect after the first one.
class CORVANE_EXPORT KPlugin : public QObject
{
    Q_OBJECT

public:
    enum State { Uninit, Initialized, Loading, Loaded, Invalid };
    Q_ENUM(State)

    // The caller that requests a load. Used only for logs and reports.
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
    // The reason for a download. Used only for logs and reports.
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
        Option_OnlyLocal = 1,         // uses local copies only and never waits for a download
        Option_NoFallback = 2,        // doesn't use an older copy instead
        Option_Online = 4,            // stores the files in memory only
        Option_NotDownloadRemote = 8, // doesn't download from the remote servers
    };
    enum LoadMode : uint { Load_Auto, Load_Manual };
    enum RunStatus { Run_None, Run_Succeed, Run_Running, Run_Failed };
    Q_ENUM(RunStatus)

    // If allowFallback is true, an older copy is used until this version is available.
    KPlugin(const Attribute& attribute, bool allowFallback);
    ~KPlugin() override;

    // Starts to load the plug-in and returns its state, see KPlugin. `options` is a combination of
    // LoadOption, loadMode a LoadMode.
    State load(uint options, uint loadMode);
    State state() const;
    void cancel();
    // Marks the installed copy as unusable. It is never loaded again.
    void abandon();

    // Sets the caller and the reason that later loads report.
    void setLoadScene(uint callSource, uint downloadReason);
    // Returns whether the user requested the current load.
    bool touchByManual() const;
    bool isOnlinePlugin() const;
    // Returns whether the plug-in was installed with the suite.
    bool isSetupPlugin() const;

    QVariant getProp(const char* name) const;
    // Sets "currentUrl" or "currentUrlSize". For any other name, returns false, but stores the value anyway
    // unless it would replace one of the plug-in's own properties.
    bool setProp(const char* name, const QVariant& value);

    static QString convertState(State state);
    static State convertState(const QString& name);

    // Returns the folder of the copy in use, or an empty string if the plug-in isn't Loaded.
    QString localPath() const;
    // Returns the resource folder of the copy in use, or an empty string if the plug-in isn't Loaded.
    QString resourcePath() const;
    // Returns the path of a file in localPath(), or an empty string if the plug-in isn't Loaded.
    QString frameworkFilePath(const QString& relativePath) const;
    // Returns the path of a file in resourcePath(), or an empty string if the plug-in isn't Loaded.
    QString resourceFilePath(const QString& relativePath) const;
    // Reads the record beside the copy in use. Returns false if there is no valid copy.
    bool getLocalAttr(Attribute& attribute) const;

    // Returns whether the plug-in offers the feature. Always false if the plug-in isn't Loaded.
    bool isSupportFeature(const QString& name) const;
    // Returns whether the plug-ins that this one depends on are available and offer what it needs.
    bool isDependsSatisfied() const;
    // Returns the plug-ins that must be loaded before this one.
    const QStringList& getWaitResourcePluginList() const;

    // Returns the files of an online plug-in, keyed by relative path.
    QMap<QString, QByteArray> getOnlineData() const;
    QByteArray getOnlineData(const QString& key) const;
    QStringList getOnlineDataKey() const;

    // Starts the plug-in, and loads it first if necessary. runFinish() is emitted with the result.
    uint run(const QVariantMap& context);
    bool runSucceed() const;
    // Returns the parameters of the last run.
    QVariantMap runContext() const;
    IRunner* getRunner() const;
    void setRunner(IRunner* runner);
    // Passes parameters to the running plug-in. Does nothing if it isn't running.
    void invokeWebPluginApi(const QVariantMap& parameters);
    // Makes the plug-in's functions available to pages, under the namespace in its record.
    void addNameSpaceTojs();

    // Returns the error message of the last load, for reports.
    QString getDownloadErrlog() const;
    KDownloadErrorInfo getDownloadErrorInfo() const;

public Q_SLOTS:
    // Called by the runner when the plug-in has started or failed.
    void onRunPluginFinished(KPlugin::RunStatus status);

Q_SIGNALS:
    void loadSuccess();
    void loadFailed();
    void loadCanceled();
    void loadProgress(qint64 total, qint64 received);
    void runFinish(bool ok);
    // Emitted when parameters have been passed to the running plug-in.
    void invoke(QVariantMap parameters);
    // Emitted before the program quits, so that the plug-in can stop what it runs.
    void beforeQuit();
    // Emitted when the use of the plug-in has been reported. `state` is 1 for the plug-in and 2 for its
    // library.
    void attrState(uint state);

private:
    friend class KPluginListParser;
    friend class KPluginAbilityDepender;

    // Called when the plug-in is added to a plug-in list.
    bool init();
    // Called when the plug-in is removed from its plug-in list.
    void term();

    // Returns whether the plug-in offers everything in `ability`, which contains a KPluginAbilityInfo.
    bool isSupportDependAbility(const QVariant& ability) const;

    KPluginPrivate* const d; // a child of this object
};
