#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QObject>

#include <memory>

class KPlugin;
class KPluginManager;
class KPluginMonitor;

// From when to when a plug-in is meant to work, as a file in its folder says.
class CORVANE_EXPORT KPluginLifeCfg
{
public:
    // False, and nothing changed, when there is no such file. Times that can't be read are invalid.
    bool load(const QString& path);

    QDateTime getStartTime() const { return m_startTime; }
    QDateTime getEndTime() const { return m_endTime; }
    bool isExist() const { return m_isExist; }

private:
    bool m_isExist = false;
    QDateTime m_startTime;
    QDateTime m_endTime;
};

// Loads a plug-in that works only for some time, and tells whether it is in effect: once it is loaded, and
// when that changes.
class CORVANE_EXPORT KPluginLifeHelper : public QObject
{
    Q_OBJECT

public:
    KPluginLifeHelper(const QString& pluginName, KPluginManager* manager, QObject* parent);

    bool isValid() const { return m_isValid; }
    // Empty unless it is in effect.
    QString getPath() const;
    // Null before the lists of plug-ins are there.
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
    // However far ahead it lies, also when the machine sleeps or its clock is set meanwhile.
    void callAt(const QDateTime& moment, void (KPluginLifeHelper::*slot)());

    KPluginMonitor* const m_monitor;
    KPluginLifeCfg m_life;
    std::unique_ptr<QObject> m_timers; // whatever waits belongs to it
    bool m_isValid = false;
};
