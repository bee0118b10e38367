#pragma once

#include "plugins/services/KPluginHttpRequest.h"

// Reports the result of a plug-in's download to the service. Deletes itself when it has been sent or has
// failed.
class CORVANE_EXPORT KPluginReportDownloadedInfoRequest : public KPluginHttpRequest
{
    Q_OBJECT

public:
    KPluginReportDownloadedInfoRequest(int serialNumber, const KPluginFlowRequestInfo& info, bool isSucceeded,
                                       qint64 size);

    QJsonObject body() const override;
    void onExecFailed() override;
    void onTimeout() override;
    void handleReply(const platform::HttpAnswer& answer) override;

private:
    const bool m_isSucceeded;
    const qint64 m_size;
};
