#include "plugins/instance/KPluginAbilityProvider.h"

#include "platform/PathInside.h"
#include "platform/krt/KDES.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/FunctionLog.h"
#include "runtime/JsonHelper.h"

#include <QFile>
#include <QFileInfo>

#include <algorithm>

namespace {

constexpr char ProviderFileName[] = "/plugin-provider.json";

const FunctionLog providerLog("kpluginmgr", "KPluginAbilityProvider::");
const FunctionLog fileLog("kpluginmgr", "`anonymous-namespace'::");

QString getPluginProviderFilePath(const QString& name, const QString& folder)
{
    if (!platform::isPlainFileName(name))
        return {};
    if ((folder + '/').contains("/addons/", Qt::CaseInsensitive))
        return folder + ProviderFileName;
    const bool isInstalled = folder.startsWith(krt::dirs::resources(), Qt::CaseInsensitive) ||
                             folder.startsWith(krt::dirs::frameworks(), Qt::CaseInsensitive);
    return isInstalled ? installedResourcePath(name) + ProviderFileName : QString();
}

QString readPluginProviderFile(const QString& path)
{
    constexpr char Function[] = "readPluginProviderFile";
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) {
        fileLog.warning(Function, "pluginProviderFile open fail");
        return {};
    }
    QByteArray content = file.readAll();
    if (content.isEmpty()) {
        fileLog.warning(Function, "pluginProviderFile content is emtpy");
        return {};
    }
    const QString key = krt::kcmc::value("PluginProviderCipher", "Key");
    if (!key.isEmpty() && !krt::KDES::decrypt(key, content)) {
        fileLog.warning(Function, "pluginProviderFile content decrypt fail");
        return {};
    }
    return QString::fromUtf8(content);
}

bool isSupportJSApis(const QList<KPluginJsApiInfo>& provided, const QList<KPluginJsApiInfo>& required)
{
    if (required.isEmpty())
        fileLog.warning("isSupportJSApis", "JsApi list is empty");
    return std::all_of(required.begin(), required.end(), [&](const KPluginJsApiInfo& wanted) {
        return std::any_of(provided.begin(), provided.end(),
                           [&](const KPluginJsApiInfo& offered) { return offered.contains(wanted); });
    });
}

} // namespace

KPluginAbilityProvider::KPluginAbilityProvider(const QString& pluginName, const QString& folder)
    : m_pluginName(pluginName)
    , m_pluginPath(folder)
{}

void KPluginAbilityProvider::ensureInit()
{
    if (m_pluginPath.isEmpty())
        return;
    std::call_once(m_inited, [this] {
        constexpr char Function[] = "ensureInit";
        const QString path = getPluginProviderFilePath(m_pluginName, m_pluginPath);
        if (path.isEmpty() || !QFileInfo(path).isFile())
            return providerLog.warning(Function, "pluginProviderFilePath is not existed: " + path);
        const QString text = readPluginProviderFile(path);
        if (text.isEmpty())
            return providerLog.warning(Function, "pluginAbilityInfoStr is empty");
        parsePluginAbilityInfo(text);
    });
}

void KPluginAbilityProvider::parsePluginAbilityInfo(const QString& text)
{
    constexpr char Function[] = "parsePluginAbilityInfo";
    providerLog.info(Function, "start parse ability");
    const QJsonObject object = JsonHelper::convertStringToQJson(text);
    if (object.isEmpty())
        return providerLog.warning(Function, "fail to JsonHelper::convertStringToQJson");
    KPluginAbilityInfoParse::parsePluginAbilityInfo(object, &m_pluginAbilityInfo);
}

bool KPluginAbilityProvider::isSupportAbility(const KPluginAbilityInfo& required)
{
    const auto refuse = [](const QString& why) {
        providerLog.warning("isSupportAbility", why);
        return false;
    };
    if (!required.isValid())
        return refuse("abilityInfo is not valid");
    ensureInit();
    if (required.isEmpty()) {
        refuse("abilityInfo is empty");
        if (required.pluginName == m_pluginName)
            return true;
    }
    if (!m_pluginAbilityInfo.isValid())
        return refuse("m_pluginAbilityInfo is not valid");
    const QString own = m_pluginAbilityInfo.pluginName;
    if (own.compare(required.pluginName, Qt::CaseInsensitive) != 0)
        return refuse(QString("pluginName is not same, %1 %2").arg(own, required.pluginName));
    if (!isSupportJSApis(m_pluginAbilityInfo.jsApis, required.jsApis))
        return refuse("not all jsApis is supported");
    return isSupportFeatures(required.featureList) || refuse("not all features is supported");
}

bool KPluginAbilityProvider::isSupportFeature(const QString& name)
{
    constexpr char Function[] = "isSupportFeature";
    if (name.isEmpty()) {
        providerLog.warning(Function, "featureName is empty");
        return false;
    }
    ensureInit();
    if (!m_pluginAbilityInfo.isValid())
        providerLog.warning(Function, "m_pluginAbilityInfo is not valid");
    return m_pluginAbilityInfo.featureList.contains(name, Qt::CaseInsensitive);
}

bool KPluginAbilityProvider::isSupportFeatures(const QStringList& names)
{
    constexpr char Function[] = "isSupportFeatures";
    if (names.isEmpty()) {
        providerLog.warning(Function, "featureNames is empty");
        return true;
    }
    ensureInit();
    if (!m_pluginAbilityInfo.isValid()) {
        providerLog.warning(Function, "m_pluginAbilityInfo is not valid");
        return false;
    }
    if (m_pluginAbilityInfo.featureList.isEmpty())
        providerLog.warning(Function, "features of m_pluginAbilityInfo is empty");
    bool isEveryOne = true;
    for (const QString& name : names) {
        if (m_pluginAbilityInfo.featureList.contains(name, Qt::CaseInsensitive))
            continue;
        providerLog.warning(Function, "unsupportedFeature: " + name);
        isEveryOne = false;
    }
    return isEveryOne;
}
