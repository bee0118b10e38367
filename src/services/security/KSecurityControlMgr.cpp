#include "services/security/KSecurityControlMgr.h"

#include "core/Capabilities.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/IKdcSvrProxy.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/security/KAntiScreenShotController.h"
#include "services/security/KBlindWaterMarkController.h"
#include "services/security/KSecurityControllerFactory.h"
#include "services/security/SecurityPolicy.h"

#include <QWidget>

using namespace corvane;

namespace {

void registerBuiltInControllers()
{
    KSecurityControllerFactory& factory = KSecurityControllerFactory::instance();
    factory.registerController(
        SecurityAntiScreenShot, [](const QString& key) { return new KAntiScreenShotController(key); },
        KAntiScreenShotController::precheck, false);
    factory.registerController(
        SecurityBlindWaterMark, [](const QString& key) { return new KBlindWaterMarkController(key); },
        [](const QWidget*) { return isBlindWaterMarkSupported(); }, false);
}

} // namespace

KSecurityControlMgr::KSecurityControlMgr(QObject* parent)
    : QObject(parent)
{
    hearNews();
    registerBuiltInControllers();
}

KSecurityControlMgr::~KSecurityControlMgr() = default;

void KSecurityControlMgr::hearNews()
{
    if (isSupported(DomainConfigurationV7)) {
        IKdcSvrProxy* const centre = documentCentre();
        if (const QObject* const events = centre ? centre->kdcIpcInstance() : nullptr) {
            connect(events, SIGNAL(signalLoginStatusChanged()), this, SLOT(slot_loginstatusChanged()));
            connect(events, SIGNAL(signalNotifyCompanySecConfigUpdate(QMap<QString, QString>)), this,
                    SLOT(slot_notifyCompanyConfigChangedV7(QMap<QString, QString>)));
        }
    } else if (KCloudSvrProxy* const cloud = cloudService()) {
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this,
                &KSecurityControlMgr::slot_loginstatusChanged);
        if (const QObject* const events = cloud->zarnEventObject())
            connect(events, SIGNAL(signal_notifyCompanyConfigChanged(NotifyCompanyConfigChangedArg)), this,
                    SLOT(slot_notifyCompanyConfigChanged(NotifyCompanyConfigChangedArg)));
    }
}

bool KSecurityControlMgr::isControllerSupported(int type)
{
    return (type == SecurityAntiScreenShot && isAntiScreenShotSupported()) ||
           (type == SecurityBlindWaterMark && isBlindWaterMarkSupported());
}

bool KSecurityControlMgr::installController(int types, QWidget* window, quint64 flags)
{
    // A program may have ended the connection to an earlier window with this address before it deleted it.
    if (window && !m_windows.value(window))
        onWindowDestroyed(window);
    for (uint rest = uint(types); rest; rest &= rest - 1) {
        const int type = int(rest & ~(rest - 1));
        const Controller controller =
            getOrCreateController(type, window, flags, m_keys.value({type, window}));
        if (!controller) {
            KxLoggerLite::writeInfo(
                "corvane", QString("KSecurityControlMgr::installController : Creating controller of type %1 "
                                   "failed, please make sure you had registered this type or precheck "
                                   "condition")
                               .arg(type));
            return false;
        }
        m_keys[{type, window}] = controller->key();
        if (window) {
            m_windows[window] = window;
            connect(window, &QObject::destroyed, this, &KSecurityControlMgr::onWindowDestroyed,
                    Qt::UniqueConnection);
        }
    }
    return true;
}

KSecurityControlMgr::Controller KSecurityControlMgr::getOrCreateController(int type, QWidget* window,
                                                                           quint64 flags,
                                                                           const QString& recordedKey)
{
    const KSecurityControllerFactory& factory = KSecurityControllerFactory::instance();
    Controller controller =
        m_controllers.value(factory.isUnique(type) ? factory.makeControllerKey(type) : recordedKey);
    if (!controller) {
        if (factory.precheckController(type, window))
            controller = factory.createController(type);
        if (!controller)
            return {};
        controller->init();
        m_controllers[controller->key()] = controller;
        connect(controller.data(), &KSecurityControllerBase::signal_notifyToRemove, this,
                &KSecurityControlMgr::slot_notifyToRemove);
    }
    controller->setFlags(flags);
    if (recordedKey != controller->key())
        controller->addControlObject(window);
    return controller;
}

void KSecurityControlMgr::uninstallController(int type, QWidget* window)
{
    forget([&](const Place& place) { return place == Place(type, window); });
}

QSharedPointer<IKSecurityController> KSecurityControlMgr::getController(int type, QWidget* window)
{
    return m_controllers.value(m_keys.value({type, window}));
}

// Calls tell for each controller. Uses a copy, because controllers can be removed during a call.
void KSecurityControlMgr::forEach(const std::function<void(KSecurityControllerBase& controller)>& tell)
{
    const QMap<QString, Controller> controllers = m_controllers;
    for (const Controller& controller : controllers) {
        if (m_controllers.contains(controller->key()))
            tell(*controller);
    }
}

void KSecurityControlMgr::notifyControllers(int type, const QVariant& data)
{
    forEach([&](KSecurityControllerBase& controller) {
        if (controller.type() == type)
            controller.notify(data);
    });
}

void KSecurityControlMgr::slot_loginstatusChanged()
{
    KCloudSvrProxy* const cloud = cloudService();
    const bool isLogined = isSupported(DomainConfigurationV7) ? isUserLogined() : cloud && cloud->isLogined();
    forEach([=](KSecurityControllerBase& controller) { controller.onLoginStatusChanged(isLogined); });
}

void KSecurityControlMgr::tellChange(const QString& group, const QString& key,
                                     const QMap<QString, QString>& values)
{
    forEach([&](KSecurityControllerBase& controller) {
        if (controller.isConcernedConfig(group, key))
            controller.onCompanyConfigChanged(values);
    });
}

void KSecurityControlMgr::slot_notifyCompanyConfigChanged(const NotifyCompanyConfigChangedArg& change)
{
    QMap<QString, QString> values;
    for (const auto& [key, value] : change.values)
        values.insert(QString::fromStdString(key), QString::fromStdString(value));
    tellChange(QString::fromStdString(change.group), QString::fromStdString(change.key), values);
}

void KSecurityControlMgr::slot_notifyCompanyConfigChangedV7(const QMap<QString, QString>& values)
{
    tellChange(values["group"], values["key"], values);
}

void KSecurityControlMgr::slot_notifyToRemove(const QString& key)
{
    const Controller controller = m_controllers.take(key);
    for (auto place = m_keys.begin(); place != m_keys.end();)
        place = place.value() == key ? m_keys.erase(place) : std::next(place);
    // The controller may have requested its own removal, so it is deleted after the current call.
    QMetaObject::invokeMethod(
        this, [controller] {}, Qt::QueuedConnection);
}

void KSecurityControlMgr::onWindowDestroyed(const QObject* window)
{
    m_windows.remove(window);
    forget([=](const Place& place) { return place.second == window; });
}

void KSecurityControlMgr::forget(const std::function<bool(const Place& place)>& isMeant)
{
    QStringList served;
    for (auto place = m_keys.begin(); place != m_keys.end();) {
        if (isMeant(place.key())) {
            served << place.value();
            place = m_keys.erase(place);
        } else {
            ++place;
        }
    }
    const QStringList stillNeeded = m_keys.values();
    for (const QString& key : qAsConst(served)) {
        if (!stillNeeded.contains(key))
            slot_notifyToRemove(key);
    }
}

#include "moc_KSecurityControlMgr.cpp"
