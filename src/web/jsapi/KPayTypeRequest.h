#pragma once

#include <QObject>
#include <QPointer>

namespace platform {
class HttpRequest;
}

// Asks the membership service which shop sells an order: "vek" or "lumio". Each shop has its own payment
// page.
class KPayTypeRequest : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // Starts a request. A request that is still running ends without a signal.
    void requestPayType(const QString& orderNumber);
    QString orderNumber() const { return m_orderNumber; }

Q_SIGNALS:
    // Emitted when the request has ended. payType is empty if the service didn't reply.
    void requestFinished(const QString& payType);

private:
    QString m_orderNumber;
    QPointer<platform::HttpRequest> m_request;
};
