#pragma once

#include "platform/Export.h"
#include "services/telemetry/KDcProbability.h"

#include <QMap>
#include <QObject>

#include <deque>
#include <mutex>

// Reports which plug-ins and libraries run in this program, and tells others that they do. From any thread.
// False: nothing was reported, or not yet.
class CORVANE_EXPORT KPluginInfoCollector
{
public:
    static bool collectRunInfoByPluginName(const QString& name, const QString& source, bool succeed);
    // A library that is loaded, by its name without beginning and ending.
    static bool collectRunInfoByModuleName(const QString& moduleName);
    // At once, and of downloaded and installed plug-ins only. 1001 leaves it to the online parameters which
    // users are asked.
    static bool collectRunInfoByModuleName_QE(const QString& moduleName, const KDcProbability& probability);
};

// The one of the process. What is reported before the remote configuration has said how often waits for it.
class CORVANE_EXPORT KPluginInfoCollectorImpl : public QObject
{
    Q_OBJECT

public:
    explicit KPluginInfoCollectorImpl(QObject* parent);

    // Null without an application object.
    static KPluginInfoCollectorImpl* instance();

    bool collectRunInfoByPluginName(const QString& name, const QString& source, bool succeed);
    bool collectRunInfoByModuleName(const QString& moduleName);

Q_SIGNALS:
    void publishPluginRunCompleted(const QString& name);
    void publishPluginRunSucceed(const QString& name);

public Q_SLOTS:
    void onTqlCfgInited();

private:
    struct Report
    {
        bool isModule;
        QString name;
        QString source;
        bool isSucceeded;
    };

    void ensureConfigWatch();
    void loadProbabilityConfig();
    bool collect(const Report& report);
    bool send(const Report& report);

    std::mutex m_mutex;
    bool m_isWatching = false;
    bool m_isReady = false;
    QMap<QString, int> m_rates;
    std::deque<Report> m_modules;
    std::deque<Report> m_plugins;
};
