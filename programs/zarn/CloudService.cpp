/*
 * Follows the signed-in account and passes its state on to connected programs. Changes reported by
 * the account SDK lead to followAccount(), followUser() or tellMembership(), and network changes
 * to tellState(). followAccount() stores the IDs, prepares the folders of a new user and then
 * informs the programs. The server fetches its data through state(), so members that state() reads
 * must be up to date before tellState() is called.
 */
#include "CloudService.h"

#include "core/DataFolders.h"
#include "net/KNetworkStateMaintainer.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/AccountRecord.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KIpcLoginInfo.h"
#include "services/cloud/LoginRecordFields.h"

#include "CloudDatabase.h"
#include "Drive.h"

#include <QApplication>
#include <QWidget>

using namespace vek::zarn;
using kacctoutsdk::IAccount;
using kacctoutsdk::KAccountSdkProxy;

namespace {

// In milliseconds. If the process was started from a command line, no client connects.
constexpr int PatienceForClient = 3000;

// Returns the record of the user who is signed in.
KZarnIpcLoginCache currentLogin()
{
    KZarnIpcLoginCache login = corvane::loginOf(CloudService::account());
    // Whether the machine is online comes from the network monitor, not from the account.
    login.isOnLine = KNetworkStateMaintainer::isConnectedToInternet();
    return login;
}

} // namespace

// The order of the members matters: the server gets a reference to the methods, which are declared
// before it, and the rules reach programs through the server, so they come after it.
CloudService::CloudService()
    : m_server(methods, [this] { return state(); })
{
    addAccountMethods(*this);
    addCacheMethods(*this);
    addConfigurationMethods(*this);
    addRequestMethods(*this);
    methods.add("requestBlindWatermarkConfig", [this](const QStringList&) {
        m_rules.apply();
        return result(0);
    });
    addDriveMethods(*this);
    addDownloadMethods(*this);
    addOtherCloudMethods(*this);
    // Splits at each space, so an argument can't contain one.
    connect(&m_server, &Server::commandArrived, this,
            [this](const QString& commandLine) { run(commandLine.split(' ')); });
    // A user may still be signing in.
    connect(&m_server, &Server::isIdle, this, [] {
        const QWidgetList windows = QApplication::topLevelWidgets();
        if (std::none_of(windows.begin(), windows.end(),
                         [](const QWidget* window) { return window->isVisible(); }))
            QCoreApplication::quit();
    });
}

bool CloudService::start()
{
    // The server comes first, so that a process that can't become the service leaves the settings
    // and folders alone.
    if (!m_server.start())
        return false;
    if (const KAccountSdkProxy* const sdk = corvane::accountSdk()) {
        // A change of company takes the full path, because the company ID is stored too. A change
        // of user information needs no new folders.
        connect(sdk, &KAccountSdkProxy::currentAccountChanged, this, &CloudService::followAccount);
        connect(sdk, &KAccountSdkProxy::userInfoChanged, this, &CloudService::followUser);
        connect(sdk, &KAccountSdkProxy::companyInfoChanged, this, &CloudService::followAccount);
        connect(sdk, &KAccountSdkProxy::memberInfoChanged, this, &CloudService::tellMembership);
        connect(sdk, &KAccountSdkProxy::privilegeInfoChanged, this, &CloudService::tellMembership);
    }
    KNetworkStateMaintainer::ensureInit();
    if (const KNetworkStateMaintainer* const network = KNetworkStateMaintainer::instance())
        connect(network, &KNetworkStateMaintainer::networkStateChange, this, &CloudService::tellState);
    // The signals report only later changes, so a user who is already signed in is picked up here.
    followAccount();
    return true;
}

void CloudService::runFirst(const QString& commandLine)
{
    auto* const wait = new QTimer(this);
    wait->setSingleShot(true);
    connect(wait, &QTimer::timeout, this, [=] {
        wait->deleteLater();
        run(commandLine.split(' '));
    });
    // An arriving client restarts the timer with 0, so the command runs from the event loop
    // instead of after 3000 ms. The timer is also the context of this connection: once it is
    // deleted, further clients don't run the command again.
    connect(&m_server, &Server::clientArrived, wait, [wait] { wait->start(0); });
    wait->start(PatienceForClient);
}

IAccount* CloudService::account()
{
    IAccount* const account = corvane::currentAccount();
    // An account object can exist without a login, so callers get null in that case too.
    return account && account->isLogined() ? account : nullptr;
}

QString CloudService::userId()
{
    IAccount* const current = account();
    return current ? current->userId() : QString();
}

void CloudService::followAccount()
{
    const KZarnIpcLoginCache login = currentLogin();
    krt::KVEKCloudSettings settings;
    settings.setValue("userinfo/userid", login.userID);
    // Stores "0" in place of an empty company ID.
    settings.setValue("userinfo/companyid", login.companyID.isEmpty() ? "0" : login.companyID);
    // Skipped if the same user only changed company. m_userId is updated afterwards, since this
    // comparison needs the previous user.
    if (login.isLogined && login.userID != m_userId)
        prepareFolders(login);
    m_userId = login.userID;
    if (login.isLogined) {
        drive::prepare();
        everybody().broadcast([](CloudClientCobClient*) {}, {{"type", "driveCompanyFrameworkReady"}});
        // Kept when the user signs out, so that state() can still give the last login.
        m_lastLogin = login;
        // The session may have ended by then.
        m_lastLogin.cookie.clear();
        m_lastLogin.vekKey.clear();
    }
    // Comes after m_lastLogin is set, because the state sent to programs contains it.
    followUser();
    everybody().happened([](CloudClientCobClient*) {}, "loginChange");
}

void CloudService::followUser()
{
    tellState();
    // The rules are written per user, so they are applied again whenever the user's data changes.
    m_rules.apply();
}

void CloudService::prepareFolders(const KZarnIpcLoginCache& login)
{
    corvane::ensureDirectory(login.settingRootPath);
    const KCachePathMaker& folders = KCachePathMaker::getInstance();
    // Asks for the paths at each call, so the second call stores folders that makeIpcLoginInfo()
    // has chosen in between.
    const auto storeRoots = [&](CloudDatabase::StoredRoots stored) {
        CloudDatabase(folders.makeCacheRootPath(login.userID))
            .setRoots(folders.getPersonalDrivePathByUserId(login.userID),
                      folders.getEnterpriseDrivePathByUserId(login.userID), stored);
    };
    // A program may already have created the drive. If the database doesn't contain it, makeIpcLoginInfo()
    // takes it for another user's and chooses a new one.
    storeRoots(CloudDatabase::StoredRoots::Keep);
    // A copy, so that the caller's record stays as it was.
    KZarnIpcLoginCache record = login;
    KIpcLoginInfo::getInstance().makeIpcLoginInfo(record);
    storeRoots(CloudDatabase::StoredRoots::Replace);
    everybody().syncFoldersReady([](CloudClientCobClient*) {});
}

CloudState CloudService::state() const
{
    const KZarnIpcLoginCache login = currentLogin();
    const KCompanyInfoCache company = corvane::companyOf(account());
    CloudState state;
    state.login = bytesOf(login);
    state.lastLogin = bytesOf(m_lastLogin);
    state.company = bytesOf(company);
    state.documentCentre = bytesOf(corvane::documentCentreOf(login, company));
    return state;
}

void CloudService::tellState()
{
    m_server.tellState();
}

void CloudService::tellMembership()
{
    // If nobody is signed in, empty data is sent, so that programs don't go on showing the
    // previous membership.
    IAccount* const current = account();
    const QByteArray membership = current ? current->memberInfo().data : QByteArray();
    everybody().membershipChanged([](CloudClientCobClient*) {}, current && current->isCompanyAccount(),
                                  {{"vipInfo", membership.toStdString()}});
}

#include "moc_CloudService.cpp"
