#include "EntryLite.h"

#include "core/PluginFinder.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "plugins/manager/KPluginManager.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "ui/windows/NuvoContentDlg.h"
#include "web/bridge/dispatch/InputPause.h"

#include <QUuid>

namespace {

constexpr char Name[] = "kcopilotentrylite";
constexpr char Certification[] = "certification";

class Settings : public krt::KPluginsSettings
{
public:
    Settings() { beginGroup(Name); }
};

// Returns the settings key for the current user's acceptance of the protocol.
QString acceptanceKey(const QString& protocol)
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    const QString user = account ? account->userId() : QStringLiteral("nobody");
    return QStringLiteral("accepted/%1/%2").arg(user, QString(protocol).replace('/', '_'));
}

bool isAccepted(const QString& protocol)
{
    return Settings().value(acceptanceKey(protocol), false).toBool();
}

QString newRequestId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

} // namespace

EntryLite::EntryLite()
    : m_watcher(Settings())
    , m_isBetaTest(getBetaTestStatus())
    , m_brand(getAIBrandCfgMap())
{
    connect(&m_watcher, &platform::SettingsWatcher::changed, this, &EntryLite::announceChanges);
    KPluginManager::registerPluginInstanceObject(Name, this);
}

EntryLite::~EntryLite()
{
    delete m_protocolWidget;
    KPluginManager::unRegisterPluginInstanceObject(Name);
}

bool EntryLite::isEntryEnabled() const
{
    return Settings().value("enabled", true).toBool();
}

QVariantMap EntryLite::queryFunctionInfo(const QString& functionKey) const
{
    const QVariant plugin = Settings().value("functions/" + functionKey);
    return plugin.isValid() ? QVariantMap{{"plugin_name", plugin}} : QVariantMap();
}

void EntryLite::triggerCopilot(QWidget* mainWindow, const QString& entryId, const QVariantMap& runParameters)
{
    KPluginManager* const plugins = KPluginManager::getInstance();
    if (!mainWindow || !plugins || !isVisible(entryId) || !mayUseAssistant())
        return;
    const QString name = runParameters["plugin_name"].toString();
    const auto run = [=] { plugins->runPlugin(name, runParameters); };
    if (plugins->getPlugin(name))
        run();
    else
        corvane::pluginFinder().whenListed(this, run);
}

bool EntryLite::mayUseAssistant() const
{
    return isEntryEnabled() && Settings().value("access", true).toBool();
}

bool EntryLite::checkAIAccess(const QVariantMap& parameters, QObject* receiver, const QString& slot)
{
    const bool mayContinue = mayUseAssistant();
    QMetaObject::invokeMethod(receiver, slot.toLatin1().constData(), Qt::QueuedConnection,
                              Q_ARG(bool, mayContinue), Q_ARG(QVariantMap, parameters));
    return mayContinue;
}

bool EntryLite::handleUserAitrigger(const QVariantMap&, QObject* receiver, const QString& slot)
{
    const bool mayContinue = mayUseAssistant();
    QMetaObject::invokeMethod(receiver, slot.toLatin1().constData(), Qt::QueuedConnection,
                              Q_ARG(bool, mayContinue));
    return mayContinue;
}

QVariantMap EntryLite::getAIBrandCfgMap() const
{
    Settings settings;
    settings.beginGroup("brand");
    QVariantMap brand{{"name", tr("AI assistant")}};
    for (const QString& key : settings.childKeys())
        brand[key] = settings.value(key);
    return brand;
}

bool EntryLite::getBetaTestStatus() const
{
    return Settings().value("betaTest", false).toBool();
}

bool EntryLite::isVisible(const QString& entryId) const
{
    return isEntryEnabled() && Settings().value("entries/" + entryId, true).toBool();
}

bool EntryLite::getEntryVisible(const QString& entryId)
{
    return m_entries[entryId] = isVisible(entryId);
}

QString EntryLite::getPrivilegeAdCode(const QString&, const QString& privilegeType) const
{
    return Settings()
        .value("adCodes/" + privilegeType, krt::kcmc::value("Assistant", "PointsAdCode"))
        .toString();
}

QString EntryLite::answerQuery(const QString& protocol, QObject* receiver, const QString& slot)
{
    const QString requestId = newRequestId();
    QMetaObject::invokeMethod(receiver, slot.toLatin1().constData(), Qt::QueuedConnection,
                              Q_ARG(QString, requestId), Q_ARG(bool, true),
                              Q_ARG(bool, isAccepted(protocol)));
    return requestId;
}

QString EntryLite::queryIsAcceptedProtocol(const QString& protocol, QObject* receiver, const QString& slot)
{
    return protocol.isEmpty() ? QString() : answerQuery(protocol, receiver, slot);
}

QString EntryLite::queryUserCertification(QObject* receiver, const QString& slot)
{
    return answerQuery(Certification, receiver, slot);
}

// Shows only one dialog for all callers, who all get its answer. source isn't shown to the user, so it isn't
// stored as accepted.
QString EntryLite::showProtocolWidget(QWidget* parent, const QString&, QObject* receiver, const QString& slot,
                                      bool allowSetParent)
{
    m_protocolReceivers << std::pair(QPointer<QObject>(receiver), slot.toLatin1());
    if (m_protocolWidget) {
        m_protocolWidget->raise();
        m_protocolWidget->activateWindow();
        return newRequestId();
    }
    auto* const dialog = new NuvoContentDlg(allowSetParent ? parent : nullptr);
    m_protocolWidget = dialog;
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setTitle(tr("Before you use the assistant"));
    dialog->setContent(
        tr("Your questions, and the text you ask about, are sent to the assistant's service, which "
           "stores your chats."));
    dialog->setButtonVisible(NuvoContentDlg::MiddleButton, false);
    dialog->setButtonText(NuvoContentDlg::LeftButton, tr("&Agree"));
    dialog->setButtonText(NuvoContentDlg::RightButton, tr("&Not now"));
    connect(dialog, &QDialog::finished, this, [=](int result) {
        const bool isAgreed = result == dialog->getButtonResult(NuvoContentDlg::LeftButton);
        if (isAgreed)
            Settings().setValues({{acceptanceKey(Certification), true}, {acceptanceKey("assistant"), true}});
        for (const auto& [receiver, slot] : std::exchange(m_protocolReceivers, {})) {
            if (receiver)
                QMetaObject::invokeMethod(receiver, slot.constData(), Q_ARG(bool, isAgreed));
        }
    });
    // A page can open the dialog while the user types.
    new corvane::InputPause(dialog);
    dialog->show();
    return newRequestId();
}

void EntryLite::announceChanges()
{
    for (const QString& entryId : m_entries.keys()) {
        const bool isNowVisible = isVisible(entryId);
        if (std::exchange(m_entries[entryId], isNowVisible) != isNowVisible)
            Q_EMIT sigEntryVisibleChanged(entryId, isNowVisible);
    }
    const bool wasBetaTest = std::exchange(m_isBetaTest, getBetaTestStatus());
    if (wasBetaTest != m_isBetaTest)
        Q_EMIT sigBetaTestStatusChanged(m_isBetaTest);
    const QVariantMap formerBrand = std::exchange(m_brand, getAIBrandCfgMap());
    if (formerBrand != m_brand)
        Q_EMIT sigAiBrandCfgMapChanged(m_brand);
}

// Exists while the library is loaded.
static EntryLite entry;

#include "moc_EntryLite.cpp"
