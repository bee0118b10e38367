#pragma once

#include "plugins/services/KPluginHttpRequest.h"

// Tells how a download of a plug-in ended. Deletes itself when it was sent, or couldn't be.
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
