#pragma once

#include <QJsonObject>
#include <QObject>
#include <QVariantMap>

#include <functional>

// Receives one result of the online configuration, in a slot that is called by name. Passes it on and deletes
// itself. Owned by the handler until then.
class KxJsWelkinCallbackObject : public QObject
{
    Q_OBJECT

public:
    using Ready = std::function<void(const QJsonObject& content)>;

    KxJsWelkinCallbackObject(const QString& configKey, const Ready& ready, QObject* parent);

public Q_SLOTS:
    void setAuthSwitchFinished(bool result);
    void getConfigDataFinished(int errorCode, const QJsonObject& data, const QVariantMap& details);
    void setConfigDataFinished(int errorCode, const QVariantMap& details);

private:
    void finish(QJsonObject content, const QVariantMap& details);

    const QString m_configKey;
    const Ready m_ready;
};
