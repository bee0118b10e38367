#include "plugins/services/KPluginAuth.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/RequestSigning.h"

#include <QSet>

#include <mutex>

namespace {

const QString Application = QStringLiteral("pc-office");

bool isProfessional()
{
    return krt::kcmc::support("PluginAuthTypeSwitch");
}

QString authorizationType()
{
    return isProfessional() ? "professional-plugin" : "personal-plugin";
}

// Returns the stored value. Calls ask until it has returned one.
template<typename Ask>
QString kept(Ask ask)
{
    static std::mutex mutex;
    static QString answer;
    const std::lock_guard lock(mutex);
    if (answer.isEmpty())
        answer = ask();
    return answer;
}

} // namespace

KPluginAuth::KPluginAuth(QObject* parent)
    : QObject(parent)
{}

KPluginAuth::~KPluginAuth() = default;

KPluginAuth& KPluginAuth::instance()
{
    static KPluginAuth authorization;
    return authorization;
}

bool KPluginAuth::needCheckAuthorization(const QString& pluginName)
{
    static const bool isOn = krt::kcmc::support("PlgAuthCheckAuthorization") &&
                             krt::KPluginsSettings()
                                 .value("kstartpage/appcenterconfig/needCheckPluginAuthorization", true)
                                 .toBool();
    static const QSet<QString> names = {"kbrancher",   "kchartwright", "kglyphreader",
                                        "kpagerecast", "snapbinder",   "kbabelpage"};
    return isOn && names.contains(pluginName);
}

QString KPluginAuth::getAccessKey()
{
    return kept([] { return vek::zarn::rpcQueryVekAccessID(Application, authorizationType()); });
}

QString KPluginAuth::getSecretKey()
{
    return kept([] { return vek::zarn::rpcQueryVekSecretKey(Application, authorizationType(), {}); });
}

QString KPluginAuth::getClientType()
{
    return isProfessional() ? "vek-pro-pc" : "vek-personal-pc";
}

bool KPluginAuth::checkLogined()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return false;
    if (cloud->isLogined())
        return true;
    // The sign-in window must be opened on the GUI thread.
    QMetaObject::invokeMethod(cloud, [cloud] { cloud->login(KCloudSvrProxy::DefaultAd, {}, {}); });
    return false;
}

#include "moc_KPluginAuth.cpp"
