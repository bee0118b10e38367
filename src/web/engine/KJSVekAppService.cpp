#include "web/engine/KJSVekAppService.h"

#include "core/Capabilities.h"
#include "core/UsageEvents.h"
#include "platform/Processes.h"
#include "platform/kbase/KComObject.h"
#include "platform/krt/KCommonEvent.h"
#include "platform/krt/info.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/scaling.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "web/bridge/jscore/KExtensionJsApiMgr.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/KJSBrowserProcess.h"
#include "web/engine/addresses/KJSCommonFileResourceHandlerFactory.h"
#include "web/engine/addresses/KJSLocalUrlResourceHandlerFactory.h"
#include "web/engine/host/IJSApiCefBrowser.h"

#include <QCoreApplication>
#include <QCryptographicHash>

namespace {

constexpr int IpcEventType = 33399;

QString userNameTag()
{
    const QByteArray name = platform::userName().toUtf8();
    return QString::fromLatin1(QCryptographicHash::hash(name, QCryptographicHash::Md5).toHex().left(16));
}

// Returns the last part of the version, followed by a tag for the user.
QString buildTag()
{
    const QString version = krt::info::version();
    const QString lastPart = version.mid(version.lastIndexOf('.') + 1);
    return (lastPart.isEmpty() ? version : lastPart) + '.' + userNameTag();
}

bool isIndependentBrowserEnabled()
{
    return krt::kcmc::support("IndependentBrowserProcess") ||
           krt::kcc::value(krt::kcc::pluginPerfix() + "cef/enableIndependentBrowserProcess", false).toBool();
}

// Returns the name under which programs share a browser process, or an empty string if all programs share
// one.
QString findBrowserAppName()
{
    const QString program = krt::appName();
    if (!isIndependentBrowserEnabled() || program.isEmpty())
        return {};
    const QString name = krt::kcmc::value("BrowserAppNames", program);
    if (!name.isEmpty())
        return name;
    return krt::kcc::value(krt::kcc::pluginPerfix() + "cef/" + program + "/browserAppName").toString();
}

QString browserAppName()
{
    static const QString name = findBrowserAppName();
    return name;
}

// Returns whether the account's servers use plain HTTP, as in closed networks.
bool isAccountUnencrypted()
{
    const KDomainMgr* domains = corvane::isSupported(corvane::Intranet) ? corvane::domainMgr() : nullptr;
    return domains && domains->getAccountUrl().startsWith("http:");
}

// Returns a number that differs between users, to select those who send a report.
int reportSample()
{
    static const int sample = KDcInfoCDetail::getUuid().left(5).toInt(nullptr, 16);
    return sample;
}

} // namespace

QString browserPipeName()
{
    static const QString build = buildTag();
    static const QString rights = platform::isAdministrator() ? ".high" : "";
    const QString program = browserAppName().isEmpty() ? QString() : '.' + browserAppName();
    return "browser.a3ba19ec797144349ea5dbc1b742aca1." + build + rights + program + ".dpi" +
           QString::number(krt::logicalDpiY()) + ".pipe";
}

QStringList rendererSwitchList()
{
    QStringList switches = {
        QStringLiteral("--rendererswitchflag=%1").arg(int(isAccountUnencrypted())),
        "--from=" + QCoreApplication::applicationName(),
    };
    if (!browserAppName().isEmpty())
        switches << "--isindependentbrowser";
    return switches;
}

HRESULT KJSVekAppService::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IKJSVekAppService>(this, identifier, object);
}

QString KJSVekAppService::browserPipeName()
{
    return ::browserPipeName();
}

HRESULT KJSVekAppService::reportEvent(const QString& name, const QMap<QString, QString>& values, int oneIn)
{
    if (oneIn > 1 && reportSample() % oneIn != 1)
        return S_OK;
    corvane::UsageValues reported;
    for (auto value = values.begin(); value != values.end(); ++value)
        reported.insert(value.key(), value.value());
    corvane::postUsageEvent(name, reported);
    return S_OK;
}

HRESULT KJSVekAppService::postIpcEvent(const qint32* value)
{
    if (!value)
        return E_POINTER;
    QCoreApplication::postEvent(&m_eventHub, new KEventArg1<int>(IpcEventType, *value));
    return S_OK;
}

QStringList KJSVekAppService::rendererSwitches()
{
    return rendererSwitchList();
}

IUnknown* KJSVekAppService::extensionManager()
{
    return KExtensionJsApiMgr::getInstance().serviceObject();
}

int KJSVekAppService::launchBrowserProcess(const QString& pipeName)
{
    return KJSBrowserProcess::launch(pipeName);
}

qint32 KJSVekAppService::rendererSwitchFlag()
{
    return isAccountUnencrypted();
}

HRESULT KJSVekAppService::createLocalUrlHandlers(IJSApiResourceHandlerFactory** factory)
{
    *factory = kbase::create<KJSLocalUrlResourceHandlerFactory>().detach();
    return S_OK;
}

HRESULT KJSVekAppService::createFileHandlers(const QString& urlPrefix, const QString& folder,
                                             IJSApiResourceHandlerFactory** factory)
{
    auto files = kbase::create<KJSCommonFileResourceHandlerFactory>();
    files->setUrlPrefixAndRoot(urlPrefix, folder);
    *factory = files.detach();
    return S_OK;
}

HRESULT KJSVekAppService::registerPageHostFiles(IJSApiCefBrowser* browser,
                                                const std::function<void(IJSApiResourceHandlerFactory*)>& add)
{
    const kbase::xo_comptr<IJSApiBrowsersGroup> group = corvane::browsersGroupOf(browser->GetIdentifier());
    const auto source = group.query<IJSApiPageSource>();
    const QString host = source ? source->GetHost() : QString();
    if (host.isEmpty())
        return S_OK;
    for (const char* const scheme : {"https://", "http://"}) {
        kbase::xo_comptr<IJSApiResourceHandlerFactory> files;
        createFileHandlers(scheme + host, source->GetRootFolder(), files.receive());
        add(files.get());
    }
    return S_OK;
}
