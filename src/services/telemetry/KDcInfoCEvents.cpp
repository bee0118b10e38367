// The functions of KDcInfoC that post events.

#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KDcInfoCPrivate.h"

#include <QCoreApplication>
#include <QDateTime>

#include <optional>

namespace {

bool isCollecting()
{
    static const bool isSupported = krt::kcmc::support("GlobalInfoCollect");
    return isSupported;
}

bool isSwitchedOff()
{
    return krt::product::isDisableGlobalInfocollect();
}

// An event's values, together with those that all events have. The handle is null if there are none.
template<typename Map>
class EventValues
{
public:
    EventValues(const CollectionAddOn& addOn, const Map& pairs, KDcProbability probability)
    {
        if (pairs.isEmpty() && probability == KDcEveryUser)
            return;
        m_values.emplace(addOn);
        for (auto pair = pairs.begin(); pair != pairs.end(); ++pair)
            m_values->add(pair.key(), pair.value());
        if (probability != KDcEveryUser)
            m_values->add("kdcinfocpb", QString::number(probability));
    }

    void add(const CollectionAddOn& addOn, const QString& key, const QString& value)
    {
        if (!m_values)
            m_values.emplace(addOn);
        m_values->add(key, value);
    }

    CollectionAddOn::Handle handle() const { return m_values ? m_values->handle() : nullptr; }
    // Returns whether the add-on can't store the values. The event isn't posted then.
    bool isLost() const { return m_values && !m_values->handle(); }

private:
    std::optional<CollectionValues> m_values;
};

// Returns how the program was started, as a number of the other provider's service.
QString startType(const KDcInfoC::Values& values)
{
    if (!KDcInfoCDetail::isFirebasePlatform())
        return "1";
    const QString commandLine = QCoreApplication::arguments().join(' ');
    if (commandLine.contains("/startup_source=mso"))
        return "5";
    if (values.value("startup_source") == "chromehost_pdf" ||
        commandLine.contains("/startup_source=chromehost_pdf"))
        return "6";
    return commandLine.contains("/Preview") ? "4" : "1";
}

// Returns whether this is the first start of an installation, which can have replaced an earlier one.
bool decideFirstStart()
{
    krt::KCommonSettings settings;
    const QDateTime now = QDateTime::currentDateTime();
    const QDateTime firstStart = settings.value("firstStartTime").toDateTime();
    if (!firstStart.isValid()) {
        settings.setValue("firstStartTime", now);
        settings.setValue("newInstall", true);
        return true;
    }
    const bool isReinstalled = settings.value("InstallType").toString() == "install" &&
                               firstStart < settings.value("InstallTime").toDateTime();
    if (isReinstalled)
        settings.setValue("firstStartTime", now);
    return isReinstalled;
}

bool isFirstStart()
{
    static const bool isFirst = decideFirstStart();
    return isFirst;
}

QMap<QString, QString> asTexts(const QMap<QString, QVariant>& values)
{
    QMap<QString, QString> texts;
    for (auto value = values.begin(); value != values.end(); ++value)
        texts.insert(value.key(), value.value().toString());
    return texts;
}

} // namespace

std::shared_lock<std::shared_mutex> KDcInfoC::Private::lockAddOn()
{
    bridge.ensurePolished();
    return std::shared_lock(addOnMutex);
}

template<typename Map>
void KDcInfoC::Private::post(const QString& name, const Map& pairs, uint a, uint b,
                             KDcProbability probability)
{
    const krt::PerfMethodSpan span("KDcInfoC::postGeneralEvent");
    const auto lock = lockAddOn();
    if (!addOn.sendEvent)
        return;
    const EventValues<Map> values(addOn, pairs, probability);
    if (!values.isLost())
        addOn.sendEvent(addOnText(name), values.handle(), a, b);
}

bool KDcInfoC::canSendByCurUser(KDcProbability probability, bool checkDisable)
{
    return isCollecting() && !(checkDisable && isSwitchedOff()) &&
           KDcInfoCDetail::randomHitByUser(probability);
}

void KDcInfoC::postGeneralEvent(const QString& name, const Values& values, uint a, uint b,
                                KDcProbability probability, bool checkDisable)
{
    if (!canSendByCurUser(probability, checkDisable))
        return;
    d->post(name, values, a, b, probability);
}

void KDcInfoC::postGeneralEvent(const QString& name, const QMap<QString, QString>& values, uint a, uint b,
                                KDcProbability probability)
{
    if (krt::product::isMacAutoTest() || !canSendByCurUser(probability, true))
        return;
    d->post(name, values, a, b, probability);
}

int KDcInfoC::postGeneralEventByAppToken(const QString& name, const Values& values, const QString& token,
                                         uint a, uint b, KDcProbability probability, bool checkDisable)
{
    if (!canSendByCurUser(probability, checkDisable))
        return 0;
    const krt::PerfMethodSpan span("KDcInfoC::postGeneralEventByAppToken");
    const auto lock = d->lockAddOn();
    if (!d->addOn.sendEventOfApplication)
        return 0;
    const EventValues<Values> pairs(d->addOn, values, probability);
    return pairs.isLost()
               ? 0
               : d->addOn.sendEventOfApplication(addOnText(name), pairs.handle(), a, b, addOnText(token));
}

void KDcInfoC::postGeneralEventIgnoreWhiteList(const QString& name, const Values& values, uint a, uint b,
                                               KDcProbability probability, bool checkDisable)
{
    if (!KDcInfoCDetail::isFirebasePlatform() || !canSendByCurUser(probability, checkDisable))
        return;
    const krt::PerfMethodSpan span("KDcInfoC::postGeneralEventIgnoreWhiteList");
    const auto lock = d->lockAddOn();
    if (!d->addOn.sendEvent)
        return;
    EventValues<Values> pairs(d->addOn, values, probability);
    pairs.add(d->addOn, "_ignorewhitelist", "true");
    if (!pairs.isLost())
        d->addOn.sendEvent(addOnText(name), pairs.handle(), a, b);
}

void KDcInfoC::postCountEvent(const QString& name, uint a, uint b, uint c)
{
    if (!isCollecting() || krt::product::isMacAutoTest() || isSwitchedOff())
        return;
    const krt::PerfMethodSpan span("KDcInfoC::postCountEvent");
    const auto lock = d->lockAddOn();
    if (d->addOn.sendCountEvent)
        d->addOn.sendCountEvent(addOnText(name), a, b, c);
}

void KDcInfoC::postAppStartEvent(int a, int b, const Values& values)
{
    if (!isCollecting() || isSwitchedOff())
        return;
    const krt::PerfMethodSpan span("KDcInfoC::postAppStartEvent");
    const auto lock = d->lockAddOn();
    const CollectionAddOn& addOn = d->addOn;
    if (!addOn.sendAppStart)
        return;
    if (values.isEmpty()) {
        addOn.sendAppStart(isFirstStart(), u"1", a, b);
        return;
    }
    const EventValues<Values> pairs(addOn, values, KDcEveryUser);
    if (addOn.sendAppStartWithValues && !pairs.isLost())
        addOn.sendAppStartWithValues(isFirstStart(), addOnText(startType(values)), a, b, pairs.handle());
}

void KDcInfoC::postAppEndEvent(uint a, int b)
{
    if (!isCollecting() || isSwitchedOff())
        return;
    const krt::PerfMethodSpan span("KDcInfoC::postAppEndEvent");
    const auto lock = d->lockAddOn();
    if (d->addOn.sendAppEnd)
        d->addOn.sendAppEnd(d->runTime.elapsed(), a, b);
}

void KDcInfoC::postCountEventEx(const QString&, const QMap<QString, QString>&, uint, uint, uint) {}

void KDcInfoC::postPreinstallInfo() {}

bool KDcInfoC::checkABTestTagExist(const QString& tag)
{
    const auto lock = d->lockAddOn();
    return d->addOn.hasTestTag && d->addOn.hasTestTag(addOnText(tag));
}

bool KDcInfoC::setInfocCallback(InfocCallback callback)
{
    if (!isCollecting())
        return false;
    static const bool isSet = [this, callback] {
        const auto lock = d->lockAddOn();
        if (d->addOn.setCallback)
            d->addOn.setCallback(callback);
        return d->addOn.setCallback != nullptr;
    }();
    return isSet;
}

void KDcInfoC::postEventMethod(const QString& name, const QMap<QString, QVariant>& values)
{
    postGeneralEvent(name, asTexts(values));
}

void KDcInfoC::postGeneralEventMethod(const QString& name, const QMap<QString, QVariant>& values, uint a,
                                      uint b, int probability)
{
    postGeneralEvent(name, asTexts(values), a, b, KDcProbability(probability));
}
