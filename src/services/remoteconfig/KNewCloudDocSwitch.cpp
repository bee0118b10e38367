#include "services/remoteconfig/KNewCloudDocSwitch.h"

#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/security/IKDigitalAssetsManager.h"

#include <QCoreApplication>

#include <algorithm>

namespace {

const QString SwitchKey = QStringLiteral("vekoffice/common/newclouddoc/switch");
constexpr qint64 CompanyModule = 42388;

// Returns whether the company's configuration shows the item, which is the default.
bool isShownByCompany(const char* name)
{
    const KTessel* const tessel = KTessel::getInstance();
    const auto data = tessel ? tessel->getData(KTessel::k_defalutProjectId, CompanyModule) : nullptr;
    const auto value = data ? data->values().value(name) : nullptr;
    return !value || value->type != KTesselValue::Bool || value->boolValue;
}

kdam::IKUnifiedCloudFileManager* cloudFiles()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud ? cloud->getDigitalAssetsManager()->getUnifiedCloudFileManager() : nullptr;
}

// The policy of the user or of the user's company, which can leave the decision to the user.
struct Policy
{
    Policy()
    {
        kdam::IKUnifiedCloudFileManager* const files = cloudFiles();
        isKnown = files && files->getNewDocumentUploadPolicy(isUploading, isChangeable);
    }

    bool isUploading = true;
    bool isChangeable = true;
    bool isKnown;
};

} // namespace

KNewCloudDocSwitch::KNewCloudDocSwitch()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    if (QObject* const events = cloud->zarnEventObject())
        connect(events, SIGNAL(signal_notifyActionsMapDefault(QMap<QString, QString>)), this,
                SLOT(slot_notifyActionsMapDefault(QMap<QString, QString>)));
    connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &KNewCloudDocSwitch::slot_loginStatusChanged);
}

KNewCloudDocSwitch::~KNewCloudDocSwitch() = default;

bool KNewCloudDocSwitch::isFeatureSupported()
{
    return krt::kcmc::support("NewCloudDocs") && isShownByCompany("NewDocsCloudSwitch");
}

bool KNewCloudDocSwitch::isSwitchOn()
{
    if (!isFeatureSupported() || !isZarnLogined())
        return false;
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    if (!account || (corvane::belongsToCompany(*account) && account->currentCompanyId().isEmpty()))
        return false;
    const Policy policy;
    return policy.isKnown && policy.isUploading;
}

bool KNewCloudDocSwitch::isChangeable()
{
    return isFeatureSupported() && Policy().isChangeable;
}

bool KNewCloudDocSwitch::isShowToast()
{
    return isShownByCompany("NewDocsCloudToast");
}

bool KNewCloudDocSwitch::setSwitchOn(bool isOn)
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    if (!account || account->userId().isEmpty() || !isChangeable())
        return false;
    const Policy policy;
    if (policy.isKnown && policy.isUploading == isOn)
        return true;
    const QPointer<KNewCloudDocSwitch> self = this;
    const auto tellListeners = [self](bool ok, const QString&, const QVariant&) {
        // The result arrives on another thread.
        if (ok && qApp)
            QMetaObject::invokeMethod(
                qApp,
                [self] {
                    if (self)
                        self->notifyListeners();
                },
                Qt::QueuedConnection);
    };
    if (!krt::kcc::flushWrite(SwitchKey, isOn, {0, account->userId()}, tellListeners))
        return false;
    // From now on, the user's choice applies instead of the company's default.
    bool isModifiable = false;
    kdam::IKUnifiedCloudFileManager* const files = cloudFiles();
    if (files && files->isUploadStrategyModifiable(isModifiable) && !isModifiable)
        files->setUploadStrategyModification(true);
    return true;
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
    const Policy policy;
    const QVariantMap news = {{"type", "newCloudDocSwithStatusChanged"},
                              {"switch", !isLogined || policy.isUploading},
                              {"changeable", isLogined && policy.isChangeable}};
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
