#include "AccountSdk.h"

#include "AccountDialogs.h"
#include "AccountPassword.h"
#include "PayDialog.h"
#include "WebAuthService.h"

#include "core/CloudUser.h"
#include "core/KCoreApplication.h"
#include "platform/Broadcast.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/OwnHosts.h"
#include "services/domains/ServiceDomains.h"

#include <QApplication>
#include <QDialog>
#include <QLocale>
#include <QRandomGenerator>

#include <array>

using namespace kacctoutsdk;

namespace {

constexpr int ShortestPassword = 8;

QString randomText()
{
    std::array<quint32, 8> numbers;
    QRandomGenerator::system()->generate(numbers.begin(), numbers.end());
    return QString::fromLatin1(
        QByteArray(reinterpret_cast<const char*>(numbers.data()), int(sizeof numbers)).toHex());
}

// Returns an ID that fits into a signed number, because programs read it as one.
QString newUserId()
{
    return QString::number(QRandomGenerator::system()->generate64() >> 1);
}

// Stores the user where the library looks up the addresses of the user's servers before this add-on is
// loaded.
void rememberUser(const QString& userId)
{
    const QString login = krt::kcmc::support("InternationalLogin") ? "default_international" : "default";
    krt::KPluginsSettings().setValue("kaccountsdk/" + login + "/data/Default", userId);
}

// Stores who is signed in for parts of the suite that don't use this add-on.
void storeCurrentUser(const Accounts& accounts)
{
    const Account* const account = accounts.current();
    const QString userId = account ? account->userId : QString();
    const QString companyId = account && !account->companyId.isEmpty() ? account->companyId : "0";
    if (corvane::cloudUserId() != userId || corvane::cloudCompanyId() != companyId)
        krt::KVEKCloudSettings().setValues({{"userinfo/userid", userId}, {"userinfo/companyid", companyId}});
}

// Stores the window, by which other programs determine whether a user is signing in.
void rememberWindow(const QWidget& window)
{
    const QWidget* const owner = window.parentWidget() ? window.parentWidget()->window() : nullptr;
    krt::KPluginsSettings settings;
    settings.beginGroup("officespace/loginwin");
    settings.setValue("loginwin", qint64(window.winId()));
    settings.setValue("loginwin_parent", owner ? qint64(owner->winId()) : 0);
    settings.setValue("loginwin_pid", QCoreApplication::applicationPid());
}

void insertIfGiven(const QVariantMap& values, const QString& name, QString& text)
{
    if (values.contains(name))
        text = values[name].toString();
}

void changePrivileges(const QVariantMap& values, QMap<QString, _PrivilegeInfo>& privileges)
{
    for (auto value = values.cbegin(); value != values.cend(); ++value) {
        const QVariantMap given = value->toMap();
        if (given.isEmpty()) {
            privileges.remove(value.key());
            continue;
        }
        _PrivilegeInfo& privilege = privileges[value.key()];
        privilege.name = value.key();
        privilege.isCacheAvailable = true;
        privilege.value = given.value("amount", privilege.value).toLongLong();
        privilege.consumed = given.value("used", privilege.consumed).toLongLong();
        privilege.expireTime = given.value("end", privilege.expireTime).toDateTime();
    }
}

bool isSame(const _PrivilegeInfo& one, const _PrivilegeInfo& other)
{
    return one.value == other.value && one.consumed == other.consumed && one.expireTime == other.expireTime;
}

} // namespace

AccountSdk& AccountSdk::instance()
{
    static auto* const sdk = new AccountSdk;
    return *sdk;
}

bool AccountSdk::init(const QVariantMap& environment, IAccountContext* context)
{
    const QString path = environment["halvaneHome"].toString() + "/accounts.json";
    // Created before the accounts are read, so that no change is missed.
    auto news = std::make_unique<platform::Broadcast>("accounts");
    auto store = std::make_unique<AccountStore>(path);
    Accounts accounts;
    if (!store->read(accounts)) {
        // Another program may have written a valid file meanwhile.
        if (!store->putAsideIfDamaged() || !store->read(accounts)) {
            context->writeError("kaccountsdk", "can't read the accounts in " + path);
            return false;
        }
        if (accounts.all.empty())
            context->writeWarning("kaccountsdk",
                                  "no accounts could be read from " + path + ", it has another name now");
    }
    m_store = std::move(store);
    m_news = std::move(news);
    {
        const std::lock_guard lock(m_mutex);
        m_accounts = accounts;
    }
    storeCurrentUser(accounts);
    connect(m_news.get(), &platform::Broadcast::received, this, [this](bool fromSelf) {
        if (!fromSelf)
            update();
    });
    Q_EMIT initFinished();
    return true;
}

void AccountSdk::stop()
{
    if (!m_store)
        return;
    Q_EMIT aboutToQuit();
    delete m_dialog;
    m_multiAccount.closeDialogs();
    m_news.reset();
    m_store.reset();
    m_lastLogin = {};
    const std::lock_guard lock(m_mutex);
    m_accounts = {};
}

Accounts AccountSdk::accounts() const
{
    const std::lock_guard lock(m_mutex);
    return m_accounts;
}

Account AccountSdk::currentAccount() const
{
    const std::lock_guard lock(m_mutex);
    const Account* const account = m_accounts.current();
    return account ? *account : Account();
}

// Returns true for the suite's pages and for the cloud service, which uses these accounts and reports whether
// it is online.
bool AccountSdk::isEnable(const QString& feature)
{
    return QStringList{"commonweb", "zarnipc", "cloudsvr", "NetworkDetectV2"}.contains(feature);
}

bool AccountSdk::isSwitching()
{
    return m_isSwitching;
}

// Returns false, because users stay signed in after a restart.
bool AccountSdk::isNeedAutoLogin()
{
    return false;
}

bool AccountSdk::login(const QVariantMap& parameters)
{
    return showSignIn(parameters, false);
}

bool AccountSdk::signInBeside(const QVariantMap& parameters)
{
    return showSignIn(parameters, true);
}

bool AccountSdk::showSignIn(const QVariantMap& parameters, bool isBeside)
{
    if (!m_store)
        return false;
    m_wantedLogin = parameters;
    m_isSignInBeside = isBeside;
    QWidget* const earlierParent = m_dialog ? m_dialog->parentWidget() : nullptr;
    // A dialog that is closing can still be notifying the program of it.
    if (m_dialog && !m_dialog->isVisible())
        std::exchange(m_dialog, nullptr)->deleteLater();
    // A modal dialog blocks a sign-in dialog that was opened before at another window.
    const QWidget* const modal = QApplication::activeModalWidget();
    if (std::exchange(m_isSigningIn, false) || (modal && modal != m_dialog))
        delete m_dialog;
    if (!m_dialog) {
        const auto create =
            accountdialogs::function<accountdialogs::CreateSignInDialog>("corvane_createSignInDialog");
        if (!create)
            return false;
        const Accounts known = accounts();
        const Account* const last = known.find(known.currentUserId);
        auto* const application = corvane::application();
        QWidget* parent = application ? application->_getDialogParent() : nullptr;
        // While the earlier dialog is closing, the program has no active window.
        if (!parent && earlierParent && earlierParent->isVisible())
            parent = earlierParent;
        m_dialog = create(
            last && !isBeside ? last->name : QString(),
            [this](const QString& name, const QString& password, bool isNew) {
                return signIn(name, password, isNew);
            },
            parent);
        m_dialog->setWindowModality(Qt::WindowModal);
    }
    m_dialog->show();
    m_dialog->raise();
    m_dialog->activateWindow();
    rememberWindow(*m_dialog);
    return true;
}

QString AccountSdk::signIn(const QString& name, const QString& password, bool isNew)
{
    const Accounts known = accounts();
    const Account* const account = known.findByName(name);
    QString userId = account ? account->userId : newUserId();
    QString hash;
    if (isNew) {
        if (password.size() < ShortestPassword)
            return tr("The password needs at least %1 characters.").arg(ShortestPassword);
        hash = hashOfPassword(password);
    } else if (!account || !isPassword(password, account->password)) {
        return tr("Wrong name or password.");
    }

    const auto lastLogin = std::exchange(m_lastLogin, {randomText(), m_wantedLogin});
    bool isTaken = false;
    QString error;
    const auto signIn = [&](Accounts& accounts) {
        isTaken = isNew && accounts.findByName(name);
        if (isTaken || (isNew && hash.isEmpty()) || (!isNew && !accounts.find(userId)))
            return false;
        if (isNew) {
            Account added;
            added.userId = userId;
            added.name = name;
            added.password = hash;
            added.region = QLocale::system().name().section('_', 1, 1);
            accounts.all.push_back(added);
        }
        if (Account* const before = m_isSignInBeside ? nullptr : accounts.find(accounts.currentUserId))
            before->sessionId.clear();
        accounts.currentUserId = userId;
        Account& signedIn = *accounts.find(userId);
        signedIn.sessionId = m_lastLogin.sessionId;
        signedIn.loginSource = m_wantedLogin["loginSrc"].toString();
        return true;
    };
    m_isSigningIn = true;
    const bool isSignedIn = change(signIn, &error);
    m_isSigningIn = false;
    if (isSignedIn) {
        // Somebody else may have signed in while the program was notified.
        rememberUser(currentAccount().userId);
        return {};
    }
    m_lastLogin = lastLogin;
    if (isTaken)
        return tr("An account with this name already exists.");
    return error.isEmpty() ? tr("The account couldn't be saved.")
                           : tr("The account couldn't be saved: %1").arg(error);
}

// Signs out the current account. The others stay signed in and can be switched to, unless the parameters
// contain all accounts.
bool AccountSdk::logout(const QVariantMap& parameters)
{
    if (!parameters["bRemoveAllAccount"].toBool())
        return signOut(accounts().currentUserId);
    const bool isSignedOut = change([](Accounts& accounts) {
        const bool wasSignedIn = !accounts.signedIn().empty();
        for (Account& account : accounts.all)
            account.sessionId.clear();
        return wasSignedIn;
    });
    if (isSignedOut)
        rememberUser({});
    return isSignedOut;
}

bool AccountSdk::signOut(const QString& userId)
{
    const bool wasCurrent = userId == currentAccount().userId;
    const bool isSignedOut = change([&](Accounts& accounts) {
        Account* const account = accounts.find(userId);
        return account && !std::exchange(account->sessionId, {}).isEmpty();
    });
    if (isSignedOut && wasCurrent)
        rememberUser({});
    return isSignedOut;
}

bool AccountSdk::switchTo(const QString& userId)
{
    const bool isSwitched = change([&](Accounts& accounts) {
        const Account* const account = accounts.find(userId);
        if (!account || account->sessionId.isEmpty())
            return false;
        accounts.currentUserId = userId;
        return true;
    });
    if (isSwitched)
        rememberUser(userId);
    return isSwitched;
}

// Returns false, because no server needs signatures of this machine's accounts.
bool AccountSdk::sign(const QVariantMap&, QVariantMap&)
{
    return false;
}

QVariant AccountSdk::query(const QString& name, const QVariant& defaultValue)
{
    return name == "login.params.confirmId" ? getLastLoginParams().value("confirmId", defaultValue)
                                            : defaultValue;
}

// Returns the account object even if nobody is signed in, because callers with a name of their own need it to
// find that out.
IAccount* AccountSdk::getAccount(const QString& name)
{
    return name.isEmpty() && !m_current.isLogined() ? nullptr : &m_current;
}

IAccountService* AccountSdk::getAccountService()
{
    return this;
}

QObject* AccountSdk::getInternalSdk()
{
    return this;
}

IAccountInfoHub* AccountSdk::accountInfoHub()
{
    return nullptr;
}

IDomainServiceHost* AccountSdk::domainServiceHost()
{
    return nullptr;
}

QStringList AccountSdk::webAddresses()
{
    QStringList addresses;
    for (const corvane::OwnServer& server : corvane::ownServers())
        addresses << server.url;
    return addresses;
}

IWebAuthService* AccountSdk::webAuthService()
{
    if (!m_webAuthService) {
        const auto get =
            accountdialogs::function<accountdialogs::GetWebAuthService>("corvane_webAuthService");
        if (get)
            m_webAuthService = get();
    }
    return m_webAuthService;
}

IMultiAccount* AccountSdk::multiAccount()
{
    return m_store ? &m_multiAccount : nullptr;
}

// Returns null if nobody is signed in, because teams belong to the user.
IEnterpriseTeam* AccountSdk::enterpriseTeam()
{
    return m_current.isLogined() ? this : nullptr;
}

// Lets pages that show teams request them again. The company's servers already know the new team.
void AccountSdk::notifyCreated(const QVariantMap&)
{
    Q_EMIT companyInfoChanged();
}

IUnifiedPayDialog* AccountSdk::createUnifiedPayDialog()
{
    return new PayDialog;
}

QString AccountSdk::generateConfirmId() const
{
    return randomText();
}

// Returns the parameters of the current session if it began in this program.
QVariantMap AccountSdk::getLastLoginParams() const
{
    return m_lastLogin.sessionId == accounts().sessionId() ? m_lastLogin.parameters : QVariantMap();
}

bool AccountSdk::changeAccount(const QVariantMap& values)
{
    const int kind = values.value("kind", 1).toInt();
    return kind >= 1 && kind <= 3 && change([&](Accounts& accounts) {
               if (!accounts.current())
                   return false;
               for (Account& account : accounts.all) {
                   if (account.userId != accounts.currentUserId)
                       continue;
                   account.kind = values.value("kind", account.kind).toInt();
                   insertIfGiven(values, "companyId", account.companyId);
                   insertIfGiven(values, "companyName", account.companyName);
                   insertIfGiven(values, "coaId", account.coaId);
                   insertIfGiven(values, "region", account.region);
                   changePrivileges(values["privileges"].toMap(), account.privileges);
               }
               return true;
           });
}

bool AccountSdk::upgradeMember(const QVariantMap& parameters)
{
    if (corvane::domainUrl("vip").isEmpty())
        return false;
    const auto show = accountdialogs::function<accountdialogs::ShowPurchasePage>("corvane_showPurchasePage");
    if (!show)
        return false;
    show("app=" + parameters["appName"].toString() + "&csource=" + parameters["csource"].toString(),
         QWidget::find(WId(parameters["parentWidget"].toLongLong())));
    return true;
}

void AccountSdk::onDomainConfigUpdated(const QVariantMap&)
{
    updateBrowserCookies();
}

void AccountSdk::updateBrowserCookies()
{
    if (WebAuthService* const service = m_webAuthService)
        service->updateBrowserCookies();
}

bool AccountSdk::change(const std::function<bool(Accounts&)>& change, QString* error)
{
    QString problem;
    if (!m_store || !m_store->change(change, problem)) {
        if (!problem.isEmpty())
            KxLoggerLite::writeError("kaccountsdk", "can't write the accounts: " + problem);
        if (error)
            *error = problem;
        return false;
    }
    update();
    if (m_news)
        m_news->send();
    return true;
}

void AccountSdk::update()
{
    Accounts now;
    if (!m_store || !m_store->read(now))
        return;
    const Accounts before = accounts();
    {
        const std::lock_guard lock(m_mutex);
        m_accounts = now;
    }
    storeCurrentUser(now);
    announce(before, now);
}

void AccountSdk::announce(const Accounts& before, const Accounts& now)
{
    const Account earlier = before.current() ? *before.current() : Account();
    const Account account = now.current() ? *now.current() : Account();
    const bool isOther = earlier.userId != account.userId;
    const bool isNewSession = before.sessionId() != now.sessionId();
    if (isNewSession) {
        m_isSwitching = isOther && before.current() && now.current();
        // First the user's servers are updated, then the cookies for them, and then everything else.
        Q_EMIT beforeAccountChanged();
        updateBrowserCookies();
        Q_EMIT currentAccountChanged();
        Q_EMIT loginInfoChanged();
        m_isSwitching = false;
    }
    if (isOther || earlier.name != account.name || earlier.kind != account.kind)
        Q_EMIT userInfoChanged();
    if (earlier.companyId != account.companyId || earlier.companyName != account.companyName ||
        earlier.coaId != account.coaId)
        Q_EMIT companyInfoChanged();
    const auto isSame = [](const Account& one, const Account& other) { return one.userId == other.userId; };
    const std::vector<Account> listed = before.signedIn();
    const std::vector<Account> listedNow = now.signedIn();
    if (!std::equal(listed.begin(), listed.end(), listedNow.begin(), listedNow.end(), isSame) ||
        earlier.kind != account.kind || earlier.companyId != account.companyId)
        Q_EMIT accountListInfoChanged();
    announcePrivileges(earlier, account);
    if (isNewSession && now.current()) {
        Q_EMIT accountInfoReady();
        Q_EMIT privilegeInfoReady();
    }
}

void AccountSdk::announcePrivileges(const Account& before, const Account& now)
{
    enum Change { Added, Changed, Gone };
    QList<PrivilegeChangeInfo> changes;
    for (const _PrivilegeInfo& privilege : now.privileges) {
        if (!before.privileges.contains(privilege.name))
            changes << PrivilegeChangeInfo{privilege.name, Added};
        else if (!isSame(privilege, before.privileges[privilege.name]))
            changes << PrivilegeChangeInfo{privilege.name, Changed};
    }
    for (const _PrivilegeInfo& privilege : before.privileges) {
        if (!now.privileges.contains(privilege.name))
            changes << PrivilegeChangeInfo{privilege.name, Gone};
    }
    if (changes.isEmpty())
        return;
    Q_EMIT privilegeInfoChanged();
    Q_EMIT privilegeInfoChangedWithDetail(changes, {});
}

#include "moc_AccountSdk.cpp"
