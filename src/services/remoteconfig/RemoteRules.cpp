/*
 * Finds the first module of a group in the remote configuration and registers a rule that makes AI
 * proofreading depend on such a module and on local settings.
 */
#include "services/remoteconfig/RemoteRules.h"

#include "core/Capabilities.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"

namespace corvane {

namespace {

constexpr qint64 AiProofreadingGroup = 71481;

bool isAiProofreadingVisible()
{
    const auto module = firstRemoteModule(AiProofreadingGroup);
    const auto value = module ? module->values().value("KProofreadAIModeVisible") : nullptr;
    // A missing module, a missing value and a value of another type all count as not visible.
    return value && value->type == KTesselValue::Bool && value->boolValue;
}

} // namespace

QSharedPointer<KTesselData> firstRemoteModule(qint64 groupId)
{
    const KTessel* const tessel = KTessel::getInstance();
    const auto group = tessel ? tessel->getData(KTessel::k_defalutProjectId, groupId) : nullptr;
    // value(0) returns null for a group without children.
    return group ? group->children().value(0) : nullptr;
}

void registerRemoteRules()
{
    setCapabilityRule(AiProofreading, [] {
        // The remote value is looked up last, and only if support() has returned false.
        return isSupported(Proofreading) && krt::componentType() == 0 &&
               !isSupported(DomainConfigurationV7) &&
               krt::kcmc::intValue("ProofreadNet", "versionType") == 0 &&
               (krt::kcmc::support("KProofreadAIMode") || isAiProofreadingVisible());
    });
}

} // namespace corvane
