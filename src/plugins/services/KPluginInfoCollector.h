#pragma once

#include "platform/Export.h"
#include "services/telemetry/KDcProbability.h"

#include <QMap>
#include <QObject>

#include <deque>
#include <mutex>

// Sends usage reports about the plug-ins and libraries that run in this program, and publishes their state to
// other programs. The functions return false if nothing was sent yet. Thread-safe.
class CORVANE_EXPORT KPluginInfoCollector
{
public:
    static bool collectRunInfoByPluginName(const QString& name, const QString& source, bool succeed);
    // Reports that a library is loaded. moduleName is its file name without prefix and suffix.
    static bool collectRunInfoByModuleName(const QString& moduleName);
    // Immediately reports that a library of a downloaded or installed plug-in is loaded. A probability of
    // 1001 means that the online parameters decide which users report.
    static bool collectRunInfoByModuleName_QE(const QString& moduleName, const KDcProbability& probability);
};

// Collects the reports of the process. Until the remote configuration has defined the sampling rate, reports
// are stored.
class CORVANE_EXPORT KPluginInfoCollectorImpl : public QObject
{
    Q_OBJECT

public:
    explicit KPluginInfoCollectorImpl(QObject* parent);

    // Returns null if there is no application object.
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
