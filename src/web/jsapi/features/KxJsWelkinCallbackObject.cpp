#include "web/jsapi/features/KxJsWelkinCallbackObject.h"

KxJsWelkinCallbackObject::KxJsWelkinCallbackObject(const QString& configKey, const Ready& ready,
                                                   QObject* parent)
    : QObject(parent)
    , m_configKey(configKey)
    , m_ready(ready)
{}

void KxJsWelkinCallbackObject::setAuthSwitchFinished(bool result)
{
    finish({{"result", result}}, {});
}

void KxJsWelkinCallbackObject::getConfigDataFinished(int errorCode, const QJsonObject& data,
                                                     const QVariantMap& details)
{
    finish({{"errorCode", errorCode}, {"data", data}}, details);
}

void KxJsWelkinCallbackObject::setConfigDataFinished(int errorCode, const QVariantMap& details)
{
    finish({{"errorCode", errorCode}}, details);
}

void KxJsWelkinCallbackObject::finish(QJsonObject content, const QVariantMap& details)
{
    deleteLater();
    content["callstatus"] = "ok";
    content["configKey"] = m_configKey;
    for (auto detail = details.begin(); detail != details.end(); ++detail)
        content[detail.key()] = QJsonValue::fromVariant(*detail);
    m_ready(content);
}

#include "moc_KxJsWelkinCallbackObject.cpp"
