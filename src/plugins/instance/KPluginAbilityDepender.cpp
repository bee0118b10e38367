#include "plugins/instance/KPluginAbilityDepender.h"

#include "plugins/instance/KPlugin.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/FunctionLog.h"
#include "runtime/JsonHelper.h"

#include <QScopeGuard>

#include <algorithm>
#include <vector>

namespace {

const FunctionLog dependerLog("kpluginmgr", "KPluginAbilityDepender::");

// The plug-ins whose dependencies this thread is checking. Each depends on the next one.
thread_local std::vector<const KPluginPrivate*> checkedChain;

} // namespace

KPluginAbilityDepender::KPluginAbilityDepender(const KPluginPrivate* owner, const QString& text)
    : m_pluginPrivate(owner)
    , m_dependsText(text)
{}

void KPluginAbilityDepender::ensureDependsParsed()
{
    std::call_once(m_parsed, [this] {
        if (m_dependsText.isEmpty())
            return;
        parseDependsInfo();
        for (const KPluginAbilityInfo& depend : qAsConst(m_dependsInfo)) {
            if (depend.waitPluginResource)
                m_waitResourcePluginList << depend.pluginName;
        }
    });
}

void KPluginAbilityDepender::parseDependsInfo()
{
    constexpr char Function[] = "parseDependsInfo";
    dependerLog.warning(Function, "start parse depends");
    const QJsonObject object = JsonHelper::convertStringToQJson(m_dependsText);
    if (object.isEmpty())
        dependerLog.warning(Function, "fail to JsonHelper::convertStringToQJson");
    else if (!object.contains("plugin_list"))
        dependerLog.warning(Function, "jsonObj does not contain plugin_list");
    else if (!KPluginAbilityInfoParse::parsePluginListItem(object["plugin_list"], &m_dependsInfo))
        dependerLog.warning(Function, "fail to parsePluginListItem");
}

const QStringList& KPluginAbilityDepender::waitResourcePluginList()
{
    ensureDependsParsed();
    return m_waitResourcePluginList;
}

bool KPluginAbilityDepender::isProvided(const KPluginAbilityInfo& depend, const KPluginManager& manager)
{
    constexpr char Function[] = "isDependsSatisfied";
    dependerLog.info(Function, "check curr depend plugin: " + depend.pluginName);
    const KPlugin* const plugin = manager.getPlugin(depend.pluginName);
    const char* problem = nullptr;
    if (!plugin) {
        dependerLog.warning(Function, "plugin is null");
        if (isSetupPluginDll(depend.pluginName))
            return true;
        problem = "curr depend plugin is not setupPlugin";
    } else if (!plugin->isSupportDependAbility(QVariant::fromValue(depend))) {
        problem = "curr depend plugin provider is not satisfied";
    } else if (!plugin->isDependsSatisfied()) {
        problem = "curr depend plugin selfDepends is not satisfied";
    }
    if (problem)
        dependerLog.warning(Function, problem);
    return !problem;
}

bool KPluginAbilityDepender::isDependsSatisfied()
{
    constexpr char Function[] = "isDependsSatisfied";
    ensureDependsParsed();
    if (m_dependsInfo.isEmpty())
        return true;
    const KPluginManager* const manager = KPluginManager::getInstance();
    if (!manager) {
        dependerLog.warning(Function, "pluginMgr is null");
        return false;
    }
    if (std::find(checkedChain.begin(), checkedChain.end(), m_pluginPrivate) != checkedChain.end()) {
        // The check that started with this plug-in covers its other dependencies.
        dependerLog.warning(Function, "curr depend plugin exists circle depend");
        return true;
    }
    checkedChain.push_back(m_pluginPrivate);
    const auto leave = qScopeGuard([] { checkedChain.pop_back(); });
    return std::all_of(m_dependsInfo.cbegin(), m_dependsInfo.cend(),
                       [&](const KPluginAbilityInfo& depend) { return isProvided(depend, *manager); });
}

void KPluginAbilityDepender::downloadDepends()
{
    constexpr char Function[] = "downloadDepends";
    ensureDependsParsed();
    if (m_dependsInfo.isEmpty())
        return;
    const KPluginManager* const manager = KPluginManager::getInstance();
    if (!manager)
        return dependerLog.warning(Function, "pluginMgr is null");
    const auto depends = m_dependsInfo;
    for (const KPluginAbilityInfo& depend : depends) {
        if (depend.waitPluginResource)
            continue; // was loaded before the plug-in itself
        dependerLog.info(Function, "curr depend plugin: " + depend.pluginName);
        KPlugin* const plugin = manager->getPlugin(depend.pluginName);
        if (!plugin) {
            dependerLog.warning(Function, "plugin is null");
            continue;
        }
        const KPlugin::State state = plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Manual);
        if (state == KPlugin::Loading || state == KPlugin::Loaded) {
            dependerLog.warning(Function, QString("skip download, plugin status is %1").arg(plugin->state()));
            continue;
        }
        dependerLog.info(Function,
                         QString("start download, %1_%2")
                             .arg(plugin->getProp("name").toString(), plugin->getProp("version").toString()));
        plugin->setProp("dependQuery", true);
        plugin->setLoadScene(KPlugin::Call_PluginObject, KPlugin::PluginDepends);
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    }
}
