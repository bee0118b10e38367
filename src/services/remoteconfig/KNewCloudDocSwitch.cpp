#include "services/remoteconfig/KNewCloudDocSwitch.h"

#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"

#include <QCoreApplication>

#include <algorithm>

namespace {

const QString SwitchKey = QStringLiteral("vekoffice/common/newclouddoc/switch");
constexpr qint64 CompanyModule = 42388;

// A company's configuration can hide what is there for everybody else.
bool isShownByCompany(const char* name)
{
    const KTessel* const tessel = KTessel::getInstance();
    const auto data = tessel ? tessel->getData(KTessel::k_defalutProjectId, CompanyModule) : nullptr;
    const auto value = data ? data->values().value(name) : nullptr;
    return !value || value->type != KTesselValue::Bool || value->boolValue;
}

bool isCompanyAccount()
{
    constexpr int company = 2;
    constexpr int memberOfCompany = 3;
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    return account && (account->kind() == company ||
                       (account->kind() == memberOfCompany && account->currentCompanyId().toLongLong() > 0));
}

} // namespace

KNewCloudDocSwitch::KNewCloudDocSwitch()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    if (QObject* const events = cloud->zarnEventObject())
        connect(events, SIGNAL(signal_notifyActionsMapDefault(QMap<QString, QString>)), this,
                SLOT(slot_notifyActionsMapDefault(QMap<QString, QString>)));
    connect(cloud, &KCloudSvrProxy::loginStatusChanged, this,
            [this] { onLoginStatusChanged(isZarnLogined()); });
}

KNewCloudDocSwitch::~KNewCloudDocSwitch() = default;

bool KNewCloudDocSwitch::isFeatureSupported()
{
    return krt::kcmc::support("NewCloudDocs") && isShownByCompany("NewDocsCloudSwitch");
}

// What a company wants for its users isn't known here: they have no documents in the cloud by this switch.
bool KNewCloudDocSwitch::isSwitchOn()
{
    return isFeatureSupported() && isZarnLogined() && !isCompanyAccount() &&
           krt::kcc::value(SwitchKey).toBool();
}

bool KNewCloudDocSwitch::isChangeable()
{
    return isFeatureSupported();
}

bool KNewCloudDocSwitch::isShowToast()
{
    return isShownByCompany("NewDocsCloudToast");
}

bool KNewCloudDocSwitch::setSwitchOn(bool isOn)
{
    if (!isChangeable())
        return false;
    if (!isCompanyAccount() && krt::kcc::value(SwitchKey).toBool() == isOn)
        return true;
    const QPointer<KNewCloudDocSwitch> self = this;
    return krt::kcc::flushWrite(SwitchKey, isOn, {}, [self](bool ok, const QString&, const QVariant&) {
        // The answer comes on another thread.
        if (ok && qApp)
            QMetaObject::invokeMethod(
                qApp,
                [self] {
                    if (self)
                        self->notifyListeners();
                },
                Qt::QueuedConnection);
    });
}

KNewCloudDocSwitch::Listener* KNewCloudDocSwitch::find(const QObject* receiver)
{
    const auto hasGone = [](const Listener& listener) { return !listener.receiver; };
    m_listeners.erase(std::remove_if(m_listeners.begin(), m_listeners.end(), hasGone), m_listeners.end());
    const auto found = std::find_if(m_listeners.begin(), m_listeners.end(),
                                    [=](const Listener& listener) { return listener.receiver == receiver; });
    return found == m_listeners.end() ? nullptr : found;
}

bool KNewCloudDocSwitch::addListener(QObject* receiver, const QString& member)
{
    if (!receiver || member.isEmpty() || find(receiver))
        return false;
    m_listeners.append({receiver, member});
    return true;
}

bool KNewCloudDocSwitch::removeListener(QObject* receiver)
{
    Listener* const listener = find(receiver);
    if (listener)
        m_listeners.erase(listener);
    return listener;
}

void KNewCloudDocSwitch::notifyListeners()
{
    const bool isLogined = isZarnLogined();
    const QVariantMap news = {{"type", "newCloudDocSwithStatusChanged"},
                              {"switch", !isLogined || isSwitchOn()},
                              {"changeable", isLogined && isChangeable()}};
    for (const Listener& listener : qAsConst(m_listeners)) {
        if (listener.receiver)
            QMetaObject::invokeMethod(listener.receiver, listener.member.toUtf8().constData(),
                                      Qt::QueuedConnection, Q_ARG(QVariantMap, news));
    }
}

void KNewCloudDocSwitch::onNotifyActionsMapDefault(const QMap<QString, QString>& actions)
{
    if (actions.value("type") == "companyNewDocToCloudConfig")
        notifyListeners();
}

void KNewCloudDocSwitch::onLoginStatusChanged(bool)
{
    notifyListeners();
}
