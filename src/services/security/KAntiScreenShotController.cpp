/*
 * Collects the reasons for hiding a window from captures as bits in the base class's flags and
 * turns them into one system setting of the window. Stored settings, login changes, company
 * configuration and notify() only set or clear bits; afterShow() then compares the bits with
 * m_isApplied and calls setAntiScreenShot() if they differ. A hidden window can't be changed, so
 * the event filter tries again after the window is shown.
 */
#include "services/security/KAntiScreenShotController.h"

#include "core/KCoreApplication.h"
#include "platform/desktop/ScreenCapture.h"
#include "platform/krt/kcc.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/IKdcSvrProxy.h"
#include "services/security/SecurityPolicy.h"

#include <QEvent>

using namespace corvane;

namespace {

void log(const char* function, const char* message, const QString& error)
{
    KxLoggerLite::writeInfo("corvane",
                            QString("SecurityControl KAntiScreenShotController::%1 msg: %2, errorType: %3.")
                                .arg(function, message, error));
}

bool isDocPermissionScreenShotEnabled()
{
    // The policy decides what applies when nothing is stored: with policy 2 the default is false,
    // so updateDocumentPolicy() forbids screenshots, while other policies permit them.
    const bool isDefault = screenShotPolicy() != 2;
    return krt::kcc::flushRead("vekoffice/plugins/docpermission/screenshotenable", isDefault).toBool();
}

} // namespace

KAntiScreenShotController::KAntiScreenShotController(const QString& key)
    : KSecurityControllerBase(SecurityAntiScreenShot, key)
{
    KCoreApplication* const application = corvane::application();
    IKdcSvrProxy* const centre = application && screenShotPolicy() ? application->kdcService() : nullptr;
    // Connected by signature text because the sender is known only as a QObject. A signature that
    // doesn't match is noticed only at run time, when connect() fails.
    if (const QObject* const events = centre ? centre->kdcIpcInstance() : nullptr)
        connect(events, SIGNAL(signalNotifyCompanySecConfigUpdate(QMap<QString, QString>)), this,
                SLOT(onUpdateV7SecScreenShotPolicy(QMap<QString, QString>)));
}

bool KAntiScreenShotController::precheck(QWidget* window)
{
    if (!isAntiScreenShotSupported())
        return false;
    if (window && !window->parentWidget())
        return true;
    log(__func__, "Unable to create controller", "The window is not a top-level window");
    return false;
}

void KAntiScreenShotController::addControlObject(QWidget* window)
{
    QWidget* const widget = topLevelWidget(window);
    if (!widget)
        return;
    // Otherwise the previous window's Show events would still queue afterShow().
    if (m_window)
        m_window->removeEventFilter(this);
    m_window = widget;
    widget->installEventFilter(this);
    updateDocumentPolicy();
    updateCompanyPolicy();
    // Applies flags that were set before the window was added.
    afterShow();
}

void KAntiScreenShotController::setForbiddenByDocument(bool isForbidden)
{
    if (!screenShotPolicy())
        return;
    if (isForbidden)
        setFlags(ForbiddenByDocument);
    else
        clearFlags(ForbiddenByDocument);
}

void KAntiScreenShotController::updateDocumentPolicy()
{
    setForbiddenByDocument(!isDocPermissionScreenShotEnabled());
}

void KAntiScreenShotController::updateCompanyPolicy()
{
    // A lambda, so that the setting is read only after the cheaper conditions below have passed.
    // If one of them fails, for example after signing out, the company's bit is cleared and the
    // document's bit stays.
    const auto isForbidden = [] {
        const QString key = krt::kcc::vekCloudPerfix() + "CompanyAccessConfig/action/forbid_screenshot_pc";
        return krt::kcc::flushRead(key, false, {0, currentUserId()}).toBool();
    };
    if (isAntiScreenShotSupported() && isUserLogined() && isCompanyAccount() && isForbidden())
        setFlags(ForbiddenByCompany);
    else
        clearFlags(ForbiddenByCompany);
}

void KAntiScreenShotController::onFlagsChanged(quint64)
{
    afterShow();
}

bool KAntiScreenShotController::isActive() const
{
    // The QPointer becomes null when the window is deleted, although m_isApplied can still be true
    // then.
    return m_isApplied && m_window;
}

bool KAntiScreenShotController::afterShow()
{
    if (!isAntiScreenShotSupported())
        return false;
    // Only the change between no reason and some reason matters. If flags 3 become 2, nothing is
    // called; if 2 becomes 0, the exclusion is lifted.
    const bool isWanted = flags() != 0;
    if (!m_window || isWanted == m_isApplied)
        return true;
    const bool isDone = setAntiScreenShot(m_window, isWanted);
    // After a failure the old value stays, so the next call tries again.
    if (isDone)
        m_isApplied = isWanted;
    return isDone;
}

bool KAntiScreenShotController::setAntiScreenShot(QWidget* window, bool isOn)
{
    if (!window)
        return false;
    if (!window->isVisible()) {
        log(__func__, "Unable to set anti-screenshot", "The window is invisible");
        return false;
    }
    // These checks also apply when the protection is switched off, so that can fail for the same
    // reasons.
    if (window->testAttribute(Qt::WA_TranslucentBackground) || window->windowOpacity() < 1) {
        log(__func__, "Unable to set anti-screenshot", "The window property is WS_EX_LAYERED");
        return false;
    }
    const int error = platform::excludeFromCaptures(*window, isOn);
    if (error)
        log(__func__, "Unable to set anti-screenshot failed", QString::number(error));
    return !error;
}

bool KAntiScreenShotController::eventFilter(QObject*, QEvent* event)
{
    // Queued, because a filter runs before the window itself has handled the event.
    if (event->type() == QEvent::Show)
        QMetaObject::invokeMethod(this, &KAntiScreenShotController::afterShow, Qt::QueuedConnection);
    return false;
}

void KAntiScreenShotController::uninit()
{
    if (m_isApplied && setAntiScreenShot(m_window, false))
        m_isApplied = false;
    // From here on, an afterShow() that is still queued finds no window and does nothing.
    m_window = nullptr;
}

void KAntiScreenShotController::onLoginStatusChanged(bool)
{
    updateCompanyPolicy();
}

bool KAntiScreenShotController::isConcernedConfig(const QString& group, const QString& key)
{
    return group == "companyConfig" && key == "screenShotConfig";
}

void KAntiScreenShotController::onCompanyConfigChanged(const QMap<QString, QString>& values)
{
    if (values.contains("screenShotConfig"))
        updateCompanyPolicy();
}

void KAntiScreenShotController::onUpdateV7SecScreenShotPolicy(const QMap<QString, QString>& values)
{
    // A missing type is read as an empty string, which toInt() turns into 0, so the call is
    // ignored.
    if (values["type"].toInt() == 1)
        updateDocumentPolicy();
}

void KAntiScreenShotController::notify(const QVariant& data)
{
    // Data that isn't a map becomes an empty one and has no effect. For "ConfigChange" only the
    // presence of the key counts, not its value.
    const QVariantMap news = data.toMap();
    if (news.contains("ConfigChange"))
        updateCompanyPolicy();
    if (news.contains("SeccontrolDoc"))
        setForbiddenByDocument(news["SeccontrolDoc"].toBool());
}

#include "moc_KAntiScreenShotController.cpp"
