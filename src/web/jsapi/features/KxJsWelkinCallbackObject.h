#pragma once

#include <QJsonObject>
#include <QObject>
#include <QVariantMap>

#include <functional>

// Waits for one answer of the online configuration, which calls its member by name, and hands it on once.
// The handler of the page that asked owns it.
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
