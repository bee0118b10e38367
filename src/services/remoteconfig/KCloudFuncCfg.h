#pragma once

#include "services/remoteconfig/IKCloudFuncCfg.h"

#include <QObject>

#include <mutex>
#include <vector>

namespace CloudFuncCfg {

// The library's implementation of IKCloudFuncCfg. Owned by the application object.
class KCloudFuncCfg : public QObject, public IKCloudFuncCfg
{
    Q_OBJECT

public:
    explicit KCloudFuncCfg(QObject* parent);

    int queryFuncSwitch(const Callback& callback, qint64 moduleId, const QString& name,
                        bool defaultValue) override;
    int queryFuncValue(const Callback& callback, qint64 moduleId, const QString& name,
                       const QVariant& defaultValue) override;

private Q_SLOTS:
    void onTqlCombInitFinished(qint64 projectId);

private:
    // Calls `answer` immediately or later, and returns a Result.
    int dispatchRequest(std::function<void()> answer);

    std::mutex m_mutex;
    std::vector<std::function<void()>> m_waiting;
};

} // namespace CloudFuncCfg
