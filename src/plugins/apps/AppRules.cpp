#include "plugins/apps/AppRules.h"

#include "core/Capabilities.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/apps/KAppMgr.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"

#include <QCoreApplication>
#include <QThread>

#include <atomic>

namespace corvane {

namespace {

const QString ProofreadingApp = QStringLiteral("kproofread");
const QString ProofreadingPrivilege = QStringLiteral("doc_check");

bool isOwnThread()
{
    return qApp && QThread::currentThread() == qApp->thread();
}

// Apps belong to the GUI thread: all others hear what it heard last.
bool hasProofreadingApp()
{
    static std::atomic<bool> lastAnswer{false};
    if (isOwnThread()) {
        KAppMgr* const apps = KAppMgr::getInstance();
        lastAnswer = apps && apps->isLoaded() && apps->getApp(ProofreadingApp);
    }
    return lastAnswer;
}

// The account answers later, so this is what it said the last time.
bool mayProofread()
{
    static std::atomic<bool> lastAnswer{false};
    if (isOwnThread()) {
        kacctoutsdk::IAccount* const account = currentAccount();
        kacctoutsdk::IAccountPrivilege* const privileges =
            account && account->isLogined() ? account->privilegeService() : nullptr;
        const auto remember = [](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& found) {
            lastAnswer = found.contains(ProofreadingPrivilege);
        };
        if (!privileges || privileges->getPrivilegeInfo({ProofreadingPrivilege}, qApp, remember) != 0)
            lastAnswer = false;
    }
    return lastAnswer;
}

bool isSoldWithThisProduct()
{
    const bool isDecidedByComponent = isSupported(DomainConfigurationV7) ||
                                      krt::kcmc::intValue("ProofreadNet", "versionType") == 1;
    const int component = krt::componentType();
    return !isDecidedByComponent || component == 0 || component == 3;
}

} // namespace

void registerAppRules()
{
    setCapabilityRule(Proofreading, [] {
        return krt::kcmc::support("CommonSupportProofread") && isSoldWithThisProduct() &&
               !krt::kentrycontrol::isEntryNeedHide("app/" + ProofreadingApp) && hasProofreadingApp() &&
               (!krt::kcmc::support("ProofreadVisibleByPrivilege") || mayProofread());
    });
}

} // namespace corvane
