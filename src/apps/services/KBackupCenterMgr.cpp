#include "apps/services/KBackupCenterMgr.h"

#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "platform/PerApplication.h"
#include "platform/UserFolder.h"
#include "platform/krt/backup.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppRunner.h"
#include "runtime/KxLoggerLite.h"

#include <QLibrary>
#include <QMetaEnum>

namespace {

const QString App = QStringLiteral("backupcenterv3");
const QString AddOn = QStringLiteral("kbackupcenter");

void log(const char* function, const char* message)
{
    KxLoggerLite::writeInfo("corvane", QString("KBackupCenterMgr::%1 %2").arg(function, message));
}

QMetaEnum getPageTypeEnumrator()
{
    return QMetaEnum::fromType<KBackupCenterMgr::PageType>();
}

} // namespace

KBackupCenterMgr* KBackupCenterMgr::instance()
{
    return perApplication<KBackupCenterMgr>();
}

KBackupCenterMgr::KBackupCenterMgr(QObject* parent)
    : QObject(parent)
{}

KBackupCenterMgr::~KBackupCenterMgr() = default;

QString KBackupCenterMgr::convertPageType(PageType page)
{
    return getPageTypeEnumrator().valueToKey(page);
}

KBackupCenterMgr::PageType KBackupCenterMgr::convertPageType(const QString& name)
{
    bool isPage = false;
    const int page = getPageTypeEnumrator().keyToValue(name.toLatin1(), &isPage);
    return isPage ? PageType(page) : Backup_Home;
}

bool KBackupCenterMgr::isValid()
{
    return krt::kcmc::support("VekBackupCenter") && (!getDllPath().isEmpty() || checkBackupCenterV3());
}

bool KBackupCenterMgr::checkBackupCenterV3() const
{
    KAppMgr* const apps = KAppMgr::getInstance();
    return apps && apps->getApp(App);
}

bool KBackupCenterMgr::openBackupCenter(PageType page, const QVariantMap& parameters)
{
    if (!isValid()) {
        log(__func__, "check valid false");
        return openBackupDir();
    }
    if (krt::kcmc::support("SupportBackupSettingsInPreferences")) {
        log(__func__, "open local backup file");
        QMetaObject::invokeMethod(this, &KBackupCenterMgr::openBackupDir, Qt::QueuedConnection);
        return true;
    }
    QVariantMap all = parameters;
    if (!all.contains("page"))
        all["page"] = convertPageType(page);
    if (tryOpenBackupCenterV3(all))
        return true;
    log(__func__, "attemp load old backupcenter");
    loadLibrary();
    if (!m_open) {
        log(__func__, "old backupcenter func is null");
        return openBackupDir();
    }
    log(__func__, "call old backupcenter func");
    return m_open(page, all);
}

bool KBackupCenterMgr::tryOpenBackupCenterV3(const QVariantMap& parameters)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    KAppObj* const app = apps ? apps->getApp(App) : nullptr;
    // The window of an app that isn't on this machine or in the lists would wait for the servers.
    if (!app || !app->isValid())
        return false;
    KAppRunner* const runner = apps->getAppRunner();
    if (!runner) {
        log(__func__, "get KAppRunner failed");
        return false;
    }
    const auto context = std::make_shared<KAppContext>();
    context->extArgs = parameters;
    context->src = parameters.value("entry", "other").toString();
    const bool isOpen = runner->runApp(App, context, nullptr, 0);
    if (!isOpen)
        log(__func__, "run app failed");
    return isOpen;
}

bool KBackupCenterMgr::openBackupDir()
{
    const QString folder = KBackupCenterHelper::backupPath();
    platform::makeUserFolder(folder);
    if (krt::ksafe::exploreTo(folder, false))
        return true;
    KxLoggerLite::writeError("corvane", "KBackupCenterMgr::openBackupDir assigned a bad path while calling "
                                        "krt::ksafe::exploreTo");
    return false;
}

QString KBackupCenterMgr::getDllPath()
{
    if (m_dllPath.isEmpty())
        m_dllPath = corvane::pluginFinder().file(AddOn, krt::getLibFileName(AddOn));
    return m_dllPath;
}

void KBackupCenterMgr::loadLibrary()
{
    if (m_library)
        return;
    m_library = KLibraries::holdFile(getDllPath());
    if (m_library)
        m_open = reinterpret_cast<Open>(m_library->resolve("bk_OpenBackupCenter"));
}

#include "moc_KBackupCenterMgr.cpp"
