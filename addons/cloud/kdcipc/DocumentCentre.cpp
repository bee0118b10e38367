/*
 * Keeps the program's copy of the document centre's sign-in record and starts the process again
 * after a disconnection. Reports arrive in two ways, pushed through the listener or requested
 * through the link, and both end in takeState(). From there update() fills the public fields and
 * emits a signal if the user differs. Until the first report, the account add-on supplies the
 * record.
 */
#include "DocumentCentre.h"

#include "CloudClient.h"

#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/AccountRecord.h"
#include "services/cloud/LoginRecordFields.h"

using namespace vek::zarn;

// In milliseconds.
static constexpr int PauseBeforeRestart = 1000;

class DocumentCentre::Listener : public CloudClientCobSvNull
{
public:
    explicit Listener(DocumentCentre& centre)
        : m_centre(centre)
    {}

    void stateChanged(std::function<void()> done, const CloudState& state) override
    {
        // Completes the process's call first, so that slots, however slow, don't hold up the
        // reply.
        done();
        m_centre.takeState(state);
    }
    void companyConfigurationChanged(std::function<void()> done,
                                     const NotifyCompanyConfigChangedArg& change) override
    {
        done();
        QMap<QString, QString> values;
        for (const auto& [key, value] : change.values)
            values.insert(QString::fromStdString(key), QString::fromStdString(value));
        // Set after the loop, so that they replace entries of the same name among the values.
        values["group"] = QString::fromStdString(change.group);
        values["key"] = QString::fromStdString(change.key);
        Q_EMIT m_centre.signalNotifyCompanySecConfigUpdate(values);
    }

private:
    DocumentCentre& m_centre;
};

DocumentCentre& DocumentCentre::instance()
{
    // Never deleted, so that its destructor can't run during the program's exit.
    static auto* const centre = new DocumentCentre;
    return *centre;
}

DocumentCentre::DocumentCentre()
    : link(std::make_shared<Listener>(*this))
{
    connect(&link, &CloudLink::stateArrived, this, &DocumentCentre::takeState);
    connect(&link, &CloudLink::disconnected, this,
            [this] { QTimer::singleShot(PauseBeforeRestart, &link, [this] { link.run({}); }); });
    // Fills the fields before the process starts, so that the first caller of instance() finds a
    // record at once. No signal is emitted for it.
    m_state = stateOfAccount();
    login = m_state.login;
    company = m_state.company;
    if (const kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk())
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this, [this] { update(false); });
    link.run({});
}

DocumentCentre::State DocumentCentre::stateOfAccount()
{
    const KCompanyInfoCache company = corvane::companyOf(corvane::currentAccount());
    return {corvane::documentCentreOf(corvane::currentLogin(), company), company};
}

// On the first report std::exchange() returns false, so update() gets true; on later reports it
// gets false.
void DocumentCentre::takeState(const CloudState& state)
{
    m_state = {recordFrom<KdcLoginCache>(state.documentCentre), recordFrom<KCompanyInfoCache>(state.company)};
    // The first report is always emitted, because only now the process's own functions know the user.
    update(!std::exchange(m_hasReport, true));
}

void DocumentCentre::update(bool isFirstReport)
{
    // Users who sign in while the process can't start would otherwise stay visitors.
    if (!m_hasReport)
        m_state = stateOfAccount();
    // Changes only a copy. m_state keeps what was reported while a user who has signed out is
    // hidden from the public fields.
    State now = m_state;
    if (now.login.isLogined && corvane::hasSignedOut(now.login.userId))
        now = {};
    // If the account add-on named user 7 and the first report names 7 too, the signal is still
    // emitted; a second report of 7 emits nothing. A change of the company alone updates the field
    // silently.
    const bool isOther = now.login.isLogined != login.isLogined || now.login.userId != login.userId ||
                         (isFirstReport && now.login.isLogined);
    // Assigned before the signal, so that slots read the new record.
    login = now.login;
    company = now.company;
    if (isOther)
        Q_EMIT signalLoginStatusChanged();
}

#include "moc_DocumentCentre.cpp"
