#pragma once

#include <QObject>
#include <QPointer>

namespace platform {
class HttpRequest;
}

// Asks the membership service who sells an order: "vek" or "lumio", which have payment pages of their own.
class KPayTypeRequest : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // One that still runs ends without a signal.
    void requestPayType(const QString& orderNumber);
    QString orderNumber() const { return m_orderNumber; }

Q_SIGNALS:
    // Empty when the service couldn't be asked.
    void requestFinished(const QString& payType);

private:
    QString m_orderNumber;
    QPointer<platform::HttpRequest> m_request;
};
