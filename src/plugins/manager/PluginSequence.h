#pragma once

#include "plugins/manager/PluginFiles.h"

// Loads a plug-in after others, one at a time, as soon as the lists of plug-ins are there. What no list names
// counts as loaded when the suite has installed it. On the manager's thread.
class PluginSequence : public QObject
{
    Q_OBJECT

public:
    static constexpr uint ReasonUnset = ~0u;

    PluginSequence(QObject* parent, const QString& name, const QString& library, uint callSource);

    PluginFiles files; // of the plug-in that is wanted in the end
    QStringList dependencies;
    QMap<QString, QString> dependencyFolders;
    uint callSource;
    uint downloadReason = ReasonUnset;
    KPlugin::State state = KPlugin::Invalid;

    // From the beginning. Where nothing has to be waited for, the outcome comes from within this call.
    KPlugin::State load(uint options, uint loadMode);
    // What the wanted plug-in is doing.
    void cancelTarget();

Q_SIGNALS:
    // One of them.
    void succeeded();
    void failed();
    void canceled();

    void progress(double part);

protected:
    // Called once the lists are there.
    virtual void findDependencies() {}
    // Returns the plug-in of that name, or null if no list names it.
    virtual KPlugin* find(const QString& name) const;
    // False to go no further, also without an outcome.
    virtual bool mayLoadTarget() { return true; }
    // What is written into the log; the plug-in is the one that it is about.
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
    // The plug-in that is awaited has been canceled.
    virtual void onCanceled(bool isTarget) = 0;
    void end(KPlugin::State outcome);

private:
    void onPluginManagerLoaded();
    void loadNext();
    void loadTarget();
    // What comes of it later is told to onEnded.
    KPlugin::State loadPlugin(KPlugin* plugin, uint reason, bool isDependency);
    void onEnded(KPlugin* plugin, KPlugin::State outcome);
    void onProgress(qint64 total, qint64 received);
    uint targetReason() const;

    uint m_options = 0;
    uint m_loadMode = 0;
    int m_index = 0;
};
