#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QVariant>

#include <memory>

class QJsonObject;

namespace http {
struct Request;
}

namespace platform {
struct HttpAnswer;
}

// Sends usage events to the server in a company's own network. If the product has none, events are dropped.
// Exists until the process ends. GUI thread only.
class CORVANE_EXPORT KIntranetInfoCollector : public QObject
{
    Q_OBJECT
public:
    static KIntranetInfoCollector* getInstance();

    void sendCommonInfo(const QString& name, const QMap<QString, QVariant>& values);

private Q_SLOTS:
    void onReplyFinished(const platform::HttpAnswer& answer);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KIntranetInfoCollector(QObject* parent);
    ~KIntranetInfoCollector() override;
    bool processOnce(const QJsonObject& event);
    static void constructRequestHeader(http::Request& request);
    static bool encryptBody(const QJsonObject& event, QByteArray& body);

    struct Private;
    std::unique_ptr<Private> d;
};
