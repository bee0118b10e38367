/*
 * Turns the cloud service's reports and notifications into records, status values and Qt signals
 * for the program. Pushed and requested states both reach takeState(), which stores the records
 * and lets setLogin() publish the sign-in; other notifications are converted and emitted directly.
 * Once followAccount() has been called, a lost process is started again after a pause. Slots may
 * release the object, so code after a signal must not assume that it still exists.
 */
#include "ProgramSide.h"

#include "CloudClient.h"

#include "services/account/AccountClient.h"
#include "services/cloud/AccountRecord.h"
#include "services/cloud/LoginRecordFields.h"

#include <thrift/protocol/TBinaryProtocol.h>
#include <thrift/transport/TBufferTransports.h>

using namespace vek::zarn;

namespace {

// In milliseconds.
constexpr int PauseBeforeRestart = 1000;

// Never destroyed automatically, because at the end of the process it could no longer use anything.
ProgramSide* side = nullptr;

QMap<QString, QString> toMap(const std::map<std::string, std::string>& values)
{
    QMap<QString, QString> map;
    for (const auto& [key, value] : values)
        map.insert(QString::fromStdString(key), QString::fromStdString(value));
    return map;
}

// Returns the data about the sign-in that other programs may know, in the service's format.
KRpcResponse loginInfoOf(const KZarnIpcLoginCache& login)
{
    KRpcResponse response;
    response.result = {{"userid", login.userID},
                       {"username", login.userName},
                       {"companyid", login.companyID},
                       {"isLogined", login.isLogined ? "true" : "false"}};
    return response;
}

} // namespace

// Forwards the process's notifications for all programs.
class ProgramSide::Listener : public CloudClientCobSvIf
{
public:
    explicit Listener(ProgramSide& side)
        : m_side(side)
    {}

    void stateChanged(std::function<void()> done, const CloudState& state) override
    {
        // Here and in the other notifications, the process's call is completed before slots run,
        // so that they can't delay the reply.
        done();
        m_side.takeState(state);
    }
    void happened(std::function<void()> done, const std::string& event) override
    {
        done();
        Q_EMIT m_side.m_events.signal_notify(QString::fromStdString(event));
    }
    void broadcast(std::function<void()> done, const std::map<std::string, std::string>& actions) override
    {
        done();
        const QMap<QString, QString> map = toMap(actions);
        QVariantMap variants;
        // The same content goes out in two forms, because receivers connect to either signal.
        for (auto action = map.begin(); action != map.end(); ++action)
            variants.insert(action.key(), action.value());
        Q_EMIT m_side.m_events.signal_notifyActionsMapDefault(map);
        Q_EMIT m_side.m_events.signal_broadcastEx(variants);
    }
    void syncFoldersReady(std::function<void()> done) override
    {
        done();
        Q_EMIT m_side.m_events.signal_notifySyncFileRootPathReady();
    }
    void membershipChanged(std::function<void()> done, const bool isCompany,
                           const std::map<std::string, std::string>& values) override
    {
        done();
        Q_EMIT m_side.m_events.signal_vipInfoChanged(isCompany, toMap(values));
    }
    void companyConfigurationChanged(std::function<void()> done,
                                     const NotifyCompanyConfigChangedArg& change) override
    {
        done();
        Q_EMIT m_side.m_events.signal_notifyCompanyConfigChanged(change);
    }

private:
    ProgramSide& m_side;
};

ProgramSide& ProgramSide::instance()
{
    if (!side)
        side = new ProgramSide;
    return *side;
}

void ProgramSide::release()
{
    // Clears the pointer before the destructor runs, so that instance() can't return an object
    // that is being destroyed. Without an object, this does nothing.
    delete std::exchange(side, nullptr);
}

// m_link is the last member, so it is created after the events and the status that the listener
// uses, and destroyed before them.
ProgramSide::ProgramSide()
    : m_link(std::make_shared<Listener>(*this))
{
    // Queued connections find argument types by name, so the name must match the one in the
    // signal's signature.
    qRegisterMetaType<NotifyCompanyConfigChangedArg>("NotifyCompanyConfigChangedArg");
    connect(&m_link, &CloudLink::stateArrived, this, &ProgramSide::takeState);
    connect(&m_link, &CloudLink::disconnected, this, &ProgramSide::onDisconnected);
}

// Also switches on the restart in onDisconnected(). A program that only makes calls doesn't get
// it.
void ProgramSide::followAccount()
{
    m_isFollowing = true;
    m_link.run({});
}

bool ProgramSide::isLogined() const
{
    // Somebody who has signed out no longer counts, even if the service's last record still names
    // them.
    return hasState ? login.isLogined && !corvane::hasSignedOut(login.userID)
                    : corvane::currentAccount() != nullptr;
}

void ProgramSide::takeState(const CloudState& state)
{
    // Set before any signal, because the login cache that programs fetch is null without it.
    hasState = true;
    const auto now = recordFrom<KZarnIpcLoginCache>(state.login);
    // Stored before setLogin() emits its signal, so that slots find records of the same report.
    lastLogin = recordFrom<KZarnIpcLoginCache>(state.lastLogin);
    company = recordFrom<KCompanyInfoCache>(state.company);
    // If user 1 is followed by user 2, LoginStatusChange() comes twice, first with an empty record
    // and then with 2. If 1 is reported again, it comes once.
    if (login.isLogined && now.isLogined && login.userID != now.userID) {
        // Without a record in between, programs would think that the same user is still signed in.
        KZarnIpcLoginCache nobody;
        // Keeps "online" from changing for a moment between the two users.
        nobody.isOnLine = now.isOnLine;
        // A receiver may release the service.
        const QPointer<ProgramSide> guard = this;
        setLogin(nobody);
        if (!guard)
            return;
    }
    setLogin(now);
}

// Updates the record, the login data and the status before the signal, so that slots see them
// agree. The signal is emitted even if the record is the same as before.
void ProgramSide::setLogin(const KZarnIpcLoginCache& record)
{
    login = record;
    loginInfo = loginInfoOf(record);
    updateStatus();
    Q_EMIT m_events.LoginStatusChange();
}

// The records stay as last reported; of the status, only "running" is determined anew.
void ProgramSide::onDisconnected()
{
    updateStatus();
    // Waits before it starts the process again, in case it always ends immediately.
    if (m_isFollowing)
        QTimer::singleShot(PauseBeforeRestart, &m_link, [this] { m_link.run({}); });
    // Comes last, after the restart is scheduled, because a slot may release the object. The timer
    // is bound to m_link, so a release also cancels the restart.
    Q_EMIT m_events.SocketDisConnected();
}

void ProgramSide::updateStatus()
{
    m_status.setStatus(
        {{"running", CloudLink::isRunning()}, {"online", login.isOnLine}, {"logined", login.isLogined}});
}

#include "moc_ProgramSide.cpp"
