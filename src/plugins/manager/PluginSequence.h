#pragma once

#include "plugins/manager/PluginFiles.h"

// Loads a plug-in after its dependencies, one at a time, as soon as the plug-in lists have been read. A
// plug-in that isn't in a list is regarded as loaded if the suite has installed it. Use on the plug-in
// manager's thread.
class PluginSequence : public QObject
{
    Q_OBJECT

public:
    static constexpr uint ReasonUnset = ~0u;

    PluginSequence(QObject* parent, const QString& name, const QString& library, uint callSource);

    PluginFiles files; // files of the target, the plug-in that is loaded last
    QStringList dependencies;
    QMap<QString, QString> dependencyFolders;
    uint callSource;
    uint downloadReason = ReasonUnset;
    KPlugin::State state = KPlugin::Invalid;

    // Loads the dependencies, then the target. The signal with the result may be emitted before the call
    // returns.
    KPlugin::State load(uint options, uint loadMode);
    // Cancels loading the target if it is being loaded.
    void cancelTarget();

Q_SIGNALS:
    // Emitted when the target has been loaded. Each load ends with succeeded(), failed() or canceled().
    void succeeded();
    void failed();
    void canceled();

    void progress(double part);

protected:
    // Called when the plug-in lists have been read.
    virtual void findDependencies() {}
    // Returns the plug-in of that name, or null if no list names it.
    virtual KPlugin* find(const QString& name) const;
    // Called before the target is loaded. Return false to stop. No signal with a result is emitted then.
    virtual bool mayLoadTarget() { return true; }
    // The steps that are logged.
    enum Step {
        DependencyStarts,
        DependencySkipped,
        DependencyLoaded,
        DependencyUnknown,
        DependencyFailed,
        TargetStarts,
        TargetUnknown,
        TargetLoaded,
        TargetFailed,
        TargetCanceled,
    };
    virtual void log(Step step, const QString& plugin) = 0;
    virtual uint dependencyReason() const;
    virtual bool marksQueries() const { return false; }
    // Called when the current plug-in's load has been cancelled.
    virtual void onCanceled(bool isTarget) = 0;
    void end(KPlugin::State outcome);

private:
    void onPluginManagerLoaded();
    void loadNext();
    void loadTarget();
    // Starts to load a plug-in. If that takes longer than this call, onEnded() gets the result.
    KPlugin::State loadPlugin(KPlugin* plugin, uint reason, bool isDependency);
    void onEnded(KPlugin* plugin, KPlugin::State outcome);
    void onProgress(qint64 total, qint64 received);
    uint targetReason() const;

    uint m_options = 0;
    uint m_loadMode = 0;
    int m_index = 0;
};
