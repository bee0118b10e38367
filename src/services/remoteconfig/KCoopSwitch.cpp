#include "services/remoteconfig/KCoopSwitch.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/TesselValues.h"

namespace {

// The modules that can contain the mode. The first one that does is used.
constexpr qint64 Modules[] = {19175, 19174};

bool isInProduct()
{
    return krt::kcmc::support("CoopSwitch");
}

} // namespace

KCoopSwitch* KCoopSwitch::instance()
{
    static KCoopSwitch only;
    return &only;
}

KCoopSwitch::KCoopSwitch()
{
    KTessel* const tessel = KTessel::getInstance();
    if (!tessel)
        return;
    for (const qint64 module : Modules)
        tessel->addWatch(module, this, SLOT(onTqlClientCoopEnableCfgChange(qint64, qint64)));
}

bool KCoopSwitch::_getTqlClientCoopEnableCfgData(qint64 moduleId)
{
    const KTessel* const tessel = KTessel::getInstance();
    const auto data = tessel ? tessel->getData(moduleId) : nullptr;
    const auto value = data ? data->values().value("isClientCoopEnable") : nullptr;
    const auto mode = value ? tesselInteger(*value) : std::nullopt;
    m_mode = mode.value_or(m_mode);
    return mode.has_value();
}

bool KCoopSwitch::loadMode()
{
    return std::any_of(std::begin(Modules), std::end(Modules),
                       [this](qint64 module) { return _getTqlClientCoopEnableCfgData(module); });
}

bool KCoopSwitch::isShowCoopSwitch()
{
    if (!isInProduct())
        return false;
    m_isModeLoaded = m_isModeLoaded || loadMode();
    return m_mode != 0;
}

bool KCoopSwitch::isCurrCoopSwitchEnable()
{
    if (!isShowCoopSwitch())
        return false;
    if (!std::exchange(m_isChoiceRead, true))
        m_isOn =
            krt::KCommonSettings().value("Application Settings/Option_JoinCoopSwitch", m_mode == 1).toBool();
    return m_isOn;
}

void KCoopSwitch::setCoopSwitch(bool isOn)
{
    m_isOn = isOn;
}

void KCoopSwitch::onTqlClientCoopEnableCfgChange(qint64, qint64 moduleId)
{
    if (std::find(std::begin(Modules), std::end(Modules), moduleId) != std::end(Modules))
        loadMode();
}

#include "moc_KCoopSwitch.cpp"
