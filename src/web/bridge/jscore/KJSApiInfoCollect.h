#pragma once

#include <QJsonArray>
#include <QObject>

#include <mutex>

// Collects which functions the pages of plug-ins have called and whether they were allowed to, and sends a
// usage report when the program quits. Functions that add calls are thread-safe.
class KJSApiInfoCollect : public QObject
{
public:
    // Returns the only instance, or null if there is no application object. GUI thread only.
    static KJSApiInfoCollect* instance();

    explicit KJSApiInfoCollect(QObject* parent);

    void collectApiInfo(const QString& groupName, const QString& apiName, bool hasDefaultAuth,
                        bool isAllowed);
    void reportApiUseInfo();

private:
    std::mutex m_mutex;
    QJsonArray m_apiList;
};
