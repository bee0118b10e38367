#include "web/bridge/jscore/KWebPluginJSApiAuthorizer.h"

#include "platform/AddressForLog.h"
#include "platform/PathInside.h"
#include "platform/kbase/KComObject.h"
#include "platform/krt/kcc.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/PluginFiles.h"
#include "plugins/services/KSetupPluginAuthInfoParser.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/jscore/KJSApiInfoCollect.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QDir>
#include <QUrl>

namespace {

constexpr char Tag[] = "KWebPluginJSApiAuthorizer";

// The bit that allows a call by default, although the call needs a right.
constexpr quint32 AllowedByDefault = 0x40000000;

QString line(const char* function, const char* level, const QString& message)
{
    return QString("function: %1, %2: %3").arg(function, level, message);
}

void log(const char* function, const QString& message)
{
    KxLoggerLite::writeInfo(Tag, line(function, "info", message));
}

void warn(const char* function, const QString& message)
{
    KxLoggerLite::writeWarning(Tag, line(function, "warning", message));
}

bool isSwitchedOn()
{
    return krt::kcc::flushRead("vekoffice/common/corvane/kpluginmgr/authinfo", true).toBool();
}

bool isUsable(const KPluginAuthInfo& authInfo)
{
    return authInfo.isParseSuccess() && !authInfo.isEmpty();
}

// Returns whether url, which is a path or a file's address, is in the folder. A host in a file's address
// means another machine.
bool isInternalUrl(const QString& folder, const QString& url)
{
    const QUrl address(url, QUrl::TolerantMode);
    const QString path = address.isLocalFile() && address.host().isEmpty() ? address.toLocalFile() : url;
    return !folder.isEmpty() && QDir::isAbsolutePath(path) && platform::liesInside(path, folder);
}

// Returns the plug-in's permissions as text, and sets name to the plug-in's name there. If the copy on disk
// has another version than the plug-in's list, the permissions of the copy apply.
QString authInfoOf(const KPlugin& plugin, QString& name)
{
    const QString listed = plugin.getProp("authInfo").toString();
    const QString folder = plugin.localPath();
    Attribute record;
    const bool hasRecord = !folder.isEmpty() && readAttrPlgFile(folder, record);
    if (hasRecord && !record.version.isEmpty() && record.version == plugin.getProp("version").toString())
        return listed;
    if (hasRecord && !record.auth_info.isEmpty()) {
        name = record.name;
        return record.auth_info;
    }
    const QString installed =
        record.name.isEmpty() ? KSetupPluginAuthInfoParser::instance().getAuthInfo(name) : QString();
    // A plug-in that isn't loaded has no copy on disk yet.
    return installed.isEmpty() ? listed : installed;
}

bool ensureCurrentPluginAuthInfo(const QString& pluginName, KPluginAuthInfo& authInfo)
{
    const KPlugin* const plugin = findPlugin(pluginName);
    if (!plugin)
        return false;
    QString name = pluginName;
    const QString text = authInfoOf(*plugin, name);
    authInfo = KPluginAuthInfo(name, text);
    return true;
}

} // namespace

void KWebPluginJSApiAuthorizer::init(const QString& pluginName, const KPluginAuthInfo& authInfo)
{
    m_pluginName = pluginName;
    m_authInfo = authInfo;
}

// Returns whether the user decides on the call, separately for each site. The browser of a plug-in without
// permissions can open any site, and native libraries can do anything.
bool KWebPluginJSApiAuthorizer::isLeftToUser(const QueryAuthInfo& question) const
{
    return !isUsable(m_authInfo) && (question.scopes & JSScope_NativeLibrary) != 0;
}

// Returns whether the plug-in's browser may open the page that calls. Windows that the browser's pages open
// can show any other page.
bool KWebPluginJSApiAuthorizer::isPluginsPage(const QueryAuthInfo& question) const
{
    IJSBrowserInfo* const browser = corvane::browserInfo(question.browserId);
    const KPlugin* const plugin = findPlugin(m_pluginName);
    return browser && judgeAddress(m_authInfo, plugin ? plugin->localPath() : QString(),
                                   corvane::pageOf(browser).toString(QUrl::FullyEncoded))
                          .isAllowed;
}

QString KWebPluginJSApiAuthorizer::GetAuthListKey(const QueryAuthInfo& question)
{
    if (isLeftToUser(question))
        return KJSApiAuthorizer::GetAuthListKey(question);
    const bool isStranger = isUsable(m_authInfo) && !isPluginsPage(question) && isSwitchedOn();
    return isStranger ? QString() : m_pluginName;
}

PluginPermission KWebPluginJSApiAuthorizer::judgeCall(const KPluginAuthInfo& authInfo, const QString& apiName,
                                                      quint32 scopes)
{
    if (scopes == JSScope_Void)
        return {true, QString("%1 default auth is JSScope_Void or NO_AUTH!").arg(apiName)};
    if (apiName.isEmpty())
        return {false, "calledApi is empty"};
    if (apiName.startsWith('.'))
        return {true, "api is called by object"};
    for (const char* free : {"VekExtension.", "Security."}) {
        if (apiName.startsWith(QLatin1String(free)))
            return {true, QString("%1 is free for all plugins").arg(apiName)};
    }
    if (!isUsable(authInfo))
        return {true, QString("authInfo parsing result: %1, whether authInfo has data: %2")
                          .arg(authInfo.isParseSuccess())
                          .arg(!authInfo.isEmpty())};
    KPluginAuthInfo::AuthType type = KPluginAuthType::authCannotuse;
    if (authInfo.isApiInApiNode(apiName, type))
        return {type == KPluginAuthType::authCanuse, QString("%1 is in api node").arg(apiName)};
    if (authInfo.isApiInNamespaceNode(apiName, type))
        return {type == KPluginAuthType::authCanuse, QString("%1 is in namespace node").arg(apiName)};
    return {(scopes & AllowedByDefault) != 0, QString("api: %1, use default authValue").arg(apiName)};
}

bool KWebPluginJSApiAuthorizer::DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope)
{
    const char* const function = "KWebPluginJSApiAuthorizer::DoAuth";
    if (!isSwitchedOn()) {
        log(function, "auth switch value is false!");
        return true;
    }
    QString apiName = question.apiName;
    const bool hasDefaultAuth = scope != JSScope_Void;
    if (hasDefaultAuth && apiName.endsWith("()"))
        apiName.chop(2);
    const PluginPermission permission =
        isLeftToUser(question)
            ? PluginPermission{KJSApiAuthorizer::DoAuth(question, scope), "the user has decided"}
            : judgeCall(m_authInfo, apiName, hasDefaultAuth ? question.scopes : 0);
    log(function, permission.rule);
    if (hasDefaultAuth) {
        if (!isUsable(m_authInfo))
            warn(function, QString("plugin(%1) authInfo parsing result: %2, whether authInfo has data: %3")
                               .arg(m_pluginName)
                               .arg(m_authInfo.isParseSuccess())
                               .arg(!m_authInfo.isEmpty()));
        log(function, QString("pluginName:%1, api: %2, authResult: %3")
                          .arg(m_pluginName, apiName, permission.isAllowed ? "true" : "false"));
    }
    record(apiName, hasDefaultAuth, permission.isAllowed);
    return permission.isAllowed;
}

// Counts a call in the statistics. DoAuth() runs for each right that the call needs, but the call is counted
// only once.
void KWebPluginJSApiAuthorizer::record(const QString& apiName, bool hasDefaultAuth, bool isAllowed)
{
    KJSApiInfoCollect* const collection = KJSApiInfoCollect::instance();
    if (!collection || m_recorded.contains(apiName))
        return;
    m_recorded.insert(apiName);
    collection->collectApiInfo(m_pluginName, apiName, hasDefaultAuth, isAllowed);
}

PluginPermission KWebPluginJSApiAuthorizer::judgeAddress(const KPluginAuthInfo& authInfo,
                                                         const QString& pluginFolder, const QString& url)
{
    if (url.isEmpty())
        return {false, "url is empty"};
    if (authInfo.isParseSuccess() && authInfo.isUrlInRedirectUrlNode(url))
        return {true, QString("%1 is in redirectUrl node").arg(platform::addressForLog(url))};
    if (isInternalUrl(pluginFolder, url))
        return {true, QString("%1 is in internalUrl list").arg(platform::addressForLog(url))};
    return {false, platform::addressForLog(url) + " is forbidden to visit"};
}

bool KWebPluginJSApiAuthorizer::doBrowserUrlAuth(const QString& pluginFolder, const KPluginAuthInfo& authInfo,
                                                 const QString& url, int, qint64)
{
    const char* const function = "KWebPluginJSApiAuthorizer::doBrowserUrlAuth";
    if (!isSwitchedOn()) {
        log(function, "auth switch value is false!");
        return true;
    }
    if (!isUsable(authInfo))
        warn(function, QString("pluginAuthInfo parsing result: %1, whether authInfo has data: %2")
                           .arg(authInfo.isParseSuccess())
                           .arg(!authInfo.isEmpty()));
    const PluginPermission permission = judgeAddress(authInfo, pluginFolder, url);
    if (permission.isAllowed)
        log(function, permission.rule);
    else
        warn(function, permission.rule);
    return permission.isAllowed;
}

namespace KWebPluginAuthorizerTool {

bool doCheckBrowserUrl(const QString& pluginFolder, const KPluginAuthInfo& authInfo, const QString& url,
                       int browserId, qint64 frameId)
{
    return authInfo.isEmpty() ||
           KWebPluginJSApiAuthorizer::doBrowserUrlAuth(pluginFolder, authInfo, url, browserId, frameId);
}

void registerPluginAuthorizerToMAVJSCore(const QString& pluginName, KPluginAuthInfo& authInfo)
{
    if (!ensureCurrentPluginAuthInfo(pluginName, authInfo)) {
        KxLoggerLite::writeError(
            Tag, line("KWebPluginAuthorizerTool::registerPluginAuthorizerToMAVJSCore", "error",
                      "ensureCurrentPluginAuthInfo() return false, current pluginName: " + pluginName));
        return;
    }
    const auto authorizer = kbase::create<KWebPluginJSApiAuthorizer>();
    authorizer->init(pluginName, authInfo);
    if (IMAVJSCore* const core = corvane::GetMAVJSCore())
        core->RegisterAuthorizer(pluginName, authorizer.get());
}

} // namespace KWebPluginAuthorizerTool
