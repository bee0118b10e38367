#pragma once

#include <QJsonArray>
#include <QObject>

#include <mutex>

// Remembers what the pages of plug-ins have called and whether they were allowed to, and tells the data
// collection when the program quits. Any thread may add.
class KJSApiInfoCollect : public QObject
{
public:
    // Null without an application object. GUI thread.
    static KJSApiInfoCollect* instance();

    explicit KJSApiInfoCollect(QObject* parent);

    void collectApiInfo(const QString& groupName, const QString& apiName, bool hasDefaultAuth,
                        bool isAllowed);
    void reportApiUseInfo();

private:
    std::mutex m_mutex;
    QJsonArray m_apiList;
};
