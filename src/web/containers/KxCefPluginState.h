#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

class KPlugin;
class KPluginMonitor;

// Hears from the add-ons that the browser engine consists of: one for the process.
class CORVANE_EXPORT KxCefPluginStateMonitor : public QObject
{
    Q_OBJECT

public:
    static KxCefPluginStateMonitor* instance();

    // Null as long as no list of plug-ins names it.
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

// Whether pages can be shown, or when. Without a time the answer is there at once, and no signal follows;
// with one, what is missing is fetched. GUI thread.
class CORVANE_EXPORT KxCefPluginState : public QObject
{
    Q_OBJECT

public:
    enum State { Loading, Ready, Failed, TimedOut };

    // Manual: the user waits for it.
    KxCefPluginState(QObject* parent, int timeoutSecond, bool isManual);

    State state() const { return m_state; }
    // Whether the program is there that pages of other processes live in.
    bool isRendererFileExists() const;

Q_SIGNALS:
    // Once, never from within the constructor.
    void loaded(bool ok);
    // Of everything that is fetched.
    void loadProgress(qint64 total, qint64 received);

private:
    enum Result { Pending, Usable, Broken };

    Result look(int kind);
    // Asks for the whole add-on.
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
    QMap<QString, std::pair<qint64, qint64>> m_progress; // by add-on
};
