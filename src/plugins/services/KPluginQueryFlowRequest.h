#pragma once

#include "plugins/services/KPluginHttpRequest.h"

// Asks the service whether a plug-in may be downloaded now, and from where. The caller owns it and deletes it
// after completed().
class CORVANE_EXPORT KPluginQueryFlowRequest : public KPluginHttpRequest
{
    Q_OBJECT

public:
    enum State { Waiting = 0, TimedOut = 1, NotSent = 2, NetworkFailed = 3, Answered = 4, Unreadable = 6 };

    KPluginQueryFlowRequest(int serialNumber, const KPluginFlowRequestInfo& info);

    bool isSucceed() const { return m_state == Answered; }
    // Returns whether the download is allowed. Also returns true if the service couldn't be reached.
    bool isAllowDownload() const;
    int resultState() const { return m_state; }
    int replyErrorCode() const { return m_errorCode; }
    int httpStatusCode() const { return m_httpStatusCode; }
    // Returns the package's address, or an empty string if the service didn't report it.
    QString packageUrl() const { return m_packageUrl; }
    // Returns the package's size in bytes, or 0 if the service didn't report it.
    quint64 pageSize() const { return m_pageSize; }
    // Returns when the package was modified, or 0 if the service didn't report it.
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
