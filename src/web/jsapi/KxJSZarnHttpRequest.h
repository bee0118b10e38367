#pragma once

#include "services/cloud/KRpcResponse.h"

#include <QObject>
#include <QStringList>

// A request that the cloud service sends with the user's session. Deletes itself when it has ended.
class KxJSZarnHttpRequest : public QObject
{
    Q_OBJECT

public:
    // The parts of the request, in the order of the service's parameters.
    struct Parts
    {
        QString method;
        QString url;
        QString host; // used with api instead of url
        QString api;
        QString parameters;
        int authenticationType = 0;
        QString data;
        QString contentType;
        QString header;
        int timeout = 0; // in milliseconds; 0 for the service's default
        QString requestKey;
    };

    explicit KxJSZarnHttpRequest(const Parts& parts);

    void send();

    bool isSuccess() const { return m_isSuccess; }
    int statusCode() const { return value("statusCode").toInt(); }
    QString contentType() const { return value("contentType"); }
    QString contentData() const { return value("contentData"); }
    bool isNetworkError() const { return networkErrorCode() != 0; }
    int networkErrorCode() const { return value("networkErrorCode").toInt(); }

Q_SIGNALS:
    void done(KxJSZarnHttpRequest* request);

private Q_SLOTS:
    void onAuthHttpRequestPlusCompelete(bool ok, const QString& callId, const KRpcResponse& response);

private:
    QString value(const char* name) const { return m_response.result.value(name); }

    const Parts m_parts;
    bool m_isSuccess = false;
    KRpcResponse m_response;
};
