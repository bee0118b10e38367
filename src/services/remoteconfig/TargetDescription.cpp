/*
 * Collects the strings by which remote modules are selected and reports changes to them. The
 * constructor fills the map from the device attributes, the machine's ID and the current account.
 * Later changes from learnMachine() and onAccountChanged() both go through update(), which stores
 * the new values before it emits checked(), so receivers already find them in values().
 */
#include "services/remoteconfig/TargetDescription.h"

#include "core/BackgroundTasks.h"
#include "runtime/threads/KAsyncTask.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/remoteconfig/DeviceAttributes.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KHdidMgr.h"

#include <QPointer>

namespace {

// The ID "0" stands for no user or no company.
QString orNobody(const QString& id)
{
    return id.isEmpty() ? QStringLiteral("0") : id;
}

QVariantMap valuesOf(kacctoutsdk::IAccount* account)
{
    const QString userId = orNobody(account ? account->userId() : QString());
    return {{"user_id", userId},
            {"company_id", orNobody(account ? account->currentCompanyId() : QString())},
            {"latest_login_user_id", userId}};
}

// Looks up the machine's ID in doRun() and hands it to the callback in onRunComplete().
class MachineQuery : public corvane::KAsyncTask
{
public:
    explicit MachineQuery(std::function<void(const QString&)> finished)
        : m_finished(std::move(finished))
    {}

    void doRun() override { m_identifier = KDcInfoCDetail::getHdid3(); }
    void onRunComplete() override { m_finished(m_identifier); }

private:
    const std::function<void(const QString&)> m_finished;
    QString m_identifier;
};

} // namespace

TargetDescription::TargetDescription(QObject* parent)
    : QObject(parent)
{
    // The GUI thread doesn't wait for the machine's ID.
    m_values = deviceAttributes();
    // This can be empty, in which case learnMachine() supplies the ID later.
    m_values["hdid"] = KHdidMgr::shared(HdidGeneration::Third).query(0);
    m_values["device_id"] = QString();
    // Replaces device attributes that have the same names.
    m_values.insert(valuesOf(corvane::currentAccount()));
    if (m_values["hdid"].toString().isEmpty())
        learnMachine();
    if (kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk()) {
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this,
                &TargetDescription::onAccountChanged);
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::accountInfoReady, this,
                &TargetDescription::onAccountChanged);
    }
}

// Gets the machine's ID in the background, because that takes seconds on a new machine.
void TargetDescription::learnMachine()
{
    // This object can be deleted while the query is running, so the callback goes through a
    // QPointer. If the ID is still empty, nothing is updated or emitted.
    const QPointer<TargetDescription> self = this;
    corvane::runInBackground(new MachineQuery([self](const QString& identifier) {
        if (self && !identifier.isEmpty())
            self->update({{"hdid", identifier}});
    }));
}

void TargetDescription::onAccountChanged()
{
    kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
    kacctoutsdk::IAccount* const account = sdk ? sdk->getAccount(QString()) : nullptr;
    // While the account is being switched, the next change follows soon.
    if (!sdk || (sdk->isSwitching() && !(account && account->isLogined())) ||
        (account && !account->isAvailable()))
        return;
    // Without an account this sets all three IDs to "0", which is how receivers learn that the
    // user has signed out.
    update(valuesOf(account));
}

void TargetDescription::update(const QVariantMap& values)
{
    for (auto value = values.begin(); value != values.end(); ++value)
        m_values[value.key()] = *value;
    // Passes on just the facts of this update, even if their values are the same as before.
    Q_EMIT checked(values);
}

#include "moc_TargetDescription.cpp"
