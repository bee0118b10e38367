#pragma once

#include "plugins/services/KPluginHttpRequest.h"

// Asks whether a plug-in may be downloaded now, and from where. Whoever asked owns it and deletes it after
// completed().
class CORVANE_EXPORT KPluginQueryFlowRequest : public KPluginHttpRequest
{
    Q_OBJECT

public:
    enum State { Waiting = 0, TimedOut = 1, NotSent = 2, NetworkFailed = 3, Answered = 4, Unreadable = 6 };

    KPluginQueryFlowRequest(int serialNumber, const KPluginFlowRequestInfo& info);

    bool isSucceed() const { return m_state == Answered; }
    // Also when nobody has answered: that never keeps a download back.
    bool isAllowDownload() const;
    int resultState() const { return m_state; }
    int replyErrorCode() const { return m_errorCode; }
    int httpStatusCode() const { return m_httpStatusCode; }
    // What the service knows of the package; empty and 0 when it doesn't say.
    QString packageUrl() const { return m_packageUrl; }
    quint64 pageSize() const { return m_pageSize; }
    quint64 modifyTime() const { return m_modifyTime; }

    QJsonObject body() const override;
    void onExecFailed() override;
    void onTimeout() override;
    void handleReply(const platform::HttpAnswer& answer) override;

private:
    State m_state = Waiting;
    int m_httpStatusCode = 200;
    int m_errorCode = 0;
    bool m_isAllowed = false;
    QString m_packageUrl;
    quint64 m_pageSize = 0;
    quint64 m_modifyTime = 0;
};
