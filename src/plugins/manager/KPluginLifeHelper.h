#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QObject>

#include <memory>

class KPlugin;
class KPluginManager;
class KPluginMonitor;

// The period in which a plug-in is in effect, read from a file in its folder.
class CORVANE_EXPORT KPluginLifeCfg
{
public:
    // Returns false and changes nothing if the file doesn't exist. Times in an invalid format become invalid
    // QDateTimes.
    bool load(const QString& path);

    QDateTime getStartTime() const { return m_startTime; }
    QDateTime getEndTime() const { return m_endTime; }
    bool isExist() const { return m_isExist; }

private:
    bool m_isExist = false;
    QDateTime m_startTime;
    QDateTime m_endTime;
};

// Loads a plug-in that is in effect only for a certain period. Emits effected() or invalid() when the plug-in
// has been loaded, and again when the period begins or ends.
class CORVANE_EXPORT KPluginLifeHelper : public QObject
{
    Q_OBJECT

public:
    KPluginLifeHelper(const QString& pluginName, KPluginManager* manager, QObject* parent);

    bool isValid() const { return m_isValid; }
    // Returns the plug-in's folder, or an empty string if the plug-in isn't in effect.
    QString getPath() const;
    // Returns null until the plug-in lists have been read.
    KPlugin* getPlugin() const;

Q_SIGNALS:
    void effected();
    void invalid();

private Q_SLOTS:
    void onPlgFinished(bool ok);
    void onStartTimeout();
    void onEndTimeout();

private:
    void execute();
    // Calls slot at the given time, even if the machine sleeps or its clock is changed meanwhile.
    void callAt(const QDateTime& moment, void (KPluginLifeHelper::*slot)());

    KPluginMonitor* const m_monitor;
    KPluginLifeCfg m_life;
    std::unique_ptr<QObject> m_timers; // the parent of all pending timers
    bool m_isValid = false;
};
