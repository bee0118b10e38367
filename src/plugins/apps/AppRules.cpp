#include "plugins/apps/AppRules.h"

#include "core/Capabilities.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/apps/KAppMgr.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"

#include <QCoreApplication>
#include <QThread>

#include <atomic>
#include <utility>

namespace corvane {

namespace {

const QString ProofreadingApp = QStringLiteral("kproofread");
const QString ProofreadingPrivilege = QStringLiteral("doc_check");

bool isOwnThread()
{
    return qApp && QThread::currentThread() == qApp->thread();
}

// Returns whether the proofreading app is available. Apps can be used on the GUI thread only, so other
// threads get the last result.
bool hasProofreadingApp()
{
    static std::atomic<bool> lastAnswer{false};
    if (isOwnThread()) {
        KAppMgr* const apps = KAppMgr::getInstance();
        lastAnswer = apps && apps->isLoaded() && apps->getApp(ProofreadingApp);
    }
    return lastAnswer;
}

// Whether the current account's service allows proofreading. False until it has responded.
std::atomic<bool> mayAccountProofread{false};

// Asks the service again. The result for the previous account doesn't apply to another one.
void askAccount()
{
    static QStringList askedFor;
    static int lastRequest = 0;
    const int request = ++lastRequest;
    kacctoutsdk::IAccount* const account = currentAccount();
    const bool isSignedIn = account && account->isLogined();
    const QStringList who =
        isSignedIn ? QStringList{account->userId(), account->currentCompanyId()} : QStringList();
    if (std::exchange(askedFor, who) != who)
        mayAccountProofread = false;
    const auto remember = [request](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& found) {
        if (request == lastRequest)
            mayAccountProofread = found.contains(ProofreadingPrivilege);
    };
    kacctoutsdk::IAccountPrivilege* const privileges = isSignedIn ? account->privilegeService() : nullptr;
    if (!privileges || privileges->getPrivilegeInfo({ProofreadingPrivilege}, qApp, remember) != 0)
        mayAccountProofread = false;
}

// Asks the service before a program needs the result, and whenever the account or its purchases change.
void followAccount()
{
    using kacctoutsdk::KAccountSdkProxy;
    if (const KAccountSdkProxy* const sdk = accountSdk()) {
        for (const auto signal :
             {&KAccountSdkProxy::currentAccountChanged, &KAccountSdkProxy::userInfoChanged,
              &KAccountSdkProxy::companyInfoChanged, &KAccountSdkProxy::memberInfoChanged})
            QObject::connect(sdk, signal, qApp, askAccount);
        QObject::connect(sdk, &KAccountSdkProxy::privilegeInfoChangedWithDetail, qApp, [] { askAccount(); });
    }
    askAccount();
}

bool isSoldWithThisProduct()
{
    const bool isDecidedByComponent =
        isSupported(DomainConfigurationV7) || krt::kcmc::intValue("ProofreadNet", "versionType") == 1;
    const int component = krt::componentType();
    return !isDecidedByComponent || component == 0 || component == 3;
}

} // namespace

void registerAppRules()
{
    setCapabilityRule(Proofreading, [] {
        return krt::kcmc::support("CommonSupportProofread") && isSoldWithThisProduct() &&
               !krt::kentrycontrol::isEntryNeedHide("app/" + ProofreadingApp) && hasProofreadingApp() &&
               (!krt::kcmc::support("ProofreadVisibleByPrivilege") || mayAccountProofread);
    });
    // The account client is created after the rules are registered.
    if (krt::kcmc::support("CommonSupportProofread") && krt::kcmc::support("ProofreadVisibleByPrivilege"))
        QMetaObject::invokeMethod(qApp, followAccount, Qt::QueuedConnection);
}

} // namespace corvane
