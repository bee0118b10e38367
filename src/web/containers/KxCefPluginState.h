#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

class KPlugin;
class KPluginMonitor;

// Watches the add-ons that the browser engine consists of. There is one object for the process.
class CORVANE_EXPORT KxCefPluginStateMonitor : public QObject
{
    Q_OBJECT

public:
    static KxCefPluginStateMonitor* instance();

    // Returns the add-on's plug-in, or null if no list of plug-ins contains it yet.
    KPlugin* getPlugin(int kind) const;

Q_SIGNALS:
    void loaded(int kind, bool ok);
    void loadProgress(int kind, qint64 total, qint64 received);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KxCefPluginStateMonitor(QObject* parent);

    QMap<int, KPluginMonitor*> m_monitors;
};

// Checks whether the browser engine is available, and downloads missing parts. state() returns the result. If
// timeoutSecond is 1 or more, loaded() is emitted when the engine is available, when it can't be loaded, or
// after that number of seconds. If timeoutSecond is less than 1, loaded() is never emitted. GUI thread only.
class CORVANE_EXPORT KxCefPluginState : public QObject
{
    Q_OBJECT

public:
    enum State { Loading, Ready, Failed, TimedOut };

    // Checks the engine. isManual is whether the user is waiting for it.
    KxCefPluginState(QObject* parent, int timeoutSecond, bool isManual);

    State state() const { return m_state; }
    // Returns whether the program that runs pages for other processes is installed.
    bool isRendererFileExists() const;

Q_SIGNALS:
    // Emitted once, from the event loop. `ok` is whether the engine is available.
    void loaded(bool ok);
    // Emitted with the total size of all downloads.
    void loadProgress(qint64 total, qint64 received);

private:
    enum Result { Pending, Usable, Broken };

    Result look(int kind);
    // Loads the add-on, and downloads it if it is missing.
    Result fetch(int kind);
    void updateState();
    void finish();
    void onPluginLoadFinished(int kind, bool ok);
    void onPluginLoadProgress(int kind, qint64 total, qint64 received);

    const uint m_loadMode;
    State m_state = Loading;
    bool m_isEmitted = false;
    QMap<int, Result> m_results;
    QMap<int, bool> m_isFetched;
    QMap<QString, std::pair<qint64, qint64>> m_progress; // keyed by add-on
};
