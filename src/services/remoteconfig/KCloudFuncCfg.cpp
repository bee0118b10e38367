#include "services/remoteconfig/KCloudFuncCfg.h"

#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"
#include "services/remoteconfig/TesselValues.h"

namespace CloudFuncCfg {

namespace {

// Converts a value. Lists and objects become JSON strings.
QVariant toVariant(const KTesselValue& value, const QVariant& defaultValue)
{
    // Converted separately, because JSON would change a whole number to an integer.
    if (value.type == KTesselValue::Double)
        return value.doubleValue;
    const QJsonValue json = tesselValueToJson(value);
    if (json.isObject())
        return JsonHelper::convertQJsonToString(json.toObject());
    if (json.isArray())
        return JsonHelper::convertQJsonToString(json.toArray());
    return json.isNull() ? defaultValue : json.toVariant();
}

QVariant readValue(qint64 moduleId, const QString& name, const QVariant& defaultValue)
{
    const auto first = corvane::firstRemoteModule(moduleId);
    if (!first)
        return defaultValue;
    if (name.isEmpty())
        return first->valuesToJsonString();
    const auto value = first->values().value(name);
    return value ? toVariant(*value, defaultValue) : defaultValue;
}

bool isSwitchedOn(qint64 moduleId, const QString& name, bool defaultValue)
{
    const QString product = QString("%1_%2").arg(moduleId).arg(name);
    return krt::product::getFuncSwitchState(product, true, krt::product::KRTRegInfo()) &&
           readValue(moduleId, name, defaultValue).toBool();
}

} // namespace

KCloudFuncCfg::KCloudFuncCfg(QObject* parent)
    : QObject(parent)
{
    KTessel* const tessel = KTessel::getInstance();
    if (tessel && !tessel->hasInitFinished())
        tessel->addInitFinishedWatch(KTessel::k_defalutProjectId, this, SLOT(onTqlCombInitFinished(qint64)));
}

int KCloudFuncCfg::queryFuncSwitch(const Callback& callback, qint64 moduleId, const QString& name,
                                   bool defaultValue)
{
    return dispatchRequest([=] {
        if (callback)
            callback(isSwitchedOn(moduleId, name, defaultValue));
    });
}

int KCloudFuncCfg::queryFuncValue(const Callback& callback, qint64 moduleId, const QString& name,
                                  const QVariant& defaultValue)
{
    return dispatchRequest([=] {
        if (callback)
            callback(readValue(moduleId, name, defaultValue));
    });
}

int KCloudFuncCfg::dispatchRequest(std::function<void()> answer)
{
    const KTessel* const tessel = KTessel::getInstance();
    if (!tessel)
        return NoClient;
    {
        const std::lock_guard lock(m_mutex);
        if (!tessel->hasInitFinished()) {
            m_waiting.push_back(std::move(answer));
            return Queued;
        }
    }
    answer();
    return Answered;
}

void KCloudFuncCfg::onTqlCombInitFinished(qint64)
{
    std::unique_lock lock(m_mutex);
    const auto answers = std::exchange(m_waiting, {});
    lock.unlock();
    for (const auto& answer : answers)
        answer();
}

} // namespace CloudFuncCfg

#include "moc_KCloudFuncCfg.cpp"
