#include "plugins/ui/KPluginEntryMgr.h"

#include "core/KCoreApplication.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/ui/KCustomUi.h"
#include "plugins/ui/KPluginUiMgr.h"
#include "runtime/KxLoggerLite.h"

#include <QApplication>
#include <QTimer>

namespace {

constexpr std::chrono::seconds DialogInterval(1); // between two checks whether a dialog is still open

void log(const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginEntryMgr::" + message);
}

} // namespace

KPluginEntryMgr::KPluginEntryMgr(QObject* parent)
    : QObject(parent)
{}

KPluginEntryMgr::~KPluginEntryMgr() = default;

void KPluginEntryMgr::load()
{
    log("load");
    KPluginManager* const plugins = KPluginManager::getInstance();
    if (!plugins)
        return;
    if (plugins->isLoadFinished())
        onPluginMgrLoadFinished();
    else
        connect(plugins, &KPluginManager::loadFinished, this, &KPluginEntryMgr::onPluginMgrLoadFinished,
                Qt::UniqueConnection);
}

void KPluginEntryMgr::onPluginMgrLoadFinished()
{
    log("onPluginMgrLoadFinished");
    KAppMgr* const apps = KAppMgr::getInstance();
    if (!apps)
        return;
    connect(apps, &KAppMgr::appListChanged, this, &KPluginEntryMgr::onCatalogueChanged, Qt::UniqueConnection);
    if (apps->isLoaded())
        onAppMgrLoadFinished();
    else
        connect(apps, &KAppMgr::loadFinished, this, &KPluginEntryMgr::onAppMgrLoadFinished,
                Qt::UniqueConnection);
}

void KPluginEntryMgr::onAppMgrLoadFinished()
{
    log("onAppMgrLoadFinished");
    doLoad();
}

void KPluginEntryMgr::onCatalogueChanged()
{
    // A button's function may have opened the dialog, and needs its object until it returns.
    if (QApplication::activeModalWidget() || QApplication::activePopupWidget()) {
        QTimer::singleShot(DialogInterval, this, &KPluginEntryMgr::onCatalogueChanged);
        return;
    }
    QJsonDocument entry;
    // Often only the apps have changed.
    if (getEntryList(entry) && entry != m_entry)
        doLoad();
}

void KPluginEntryMgr::doLoad()
{
    QJsonDocument entry;
    if (!getEntryList(entry))
        return log("doLoad: getEntryList failed");
    if (entry.isEmpty())
        return log("doLoad entryJson is null.");
    loadCustomUi(entry);
}

bool KPluginEntryMgr::getEntryList(QJsonDocument& entry) const
{
    const auto fail = [](const char* why) {
        log(QString("getEntryList %1 is null.").arg(why));
        return false;
    };
    const KAppMgr* const apps = corvane::application() ? corvane::application()->getAppMgr() : nullptr;
    if (!apps)
        return false;
    const QJsonDocument catalogue = QJsonDocument::fromJson(apps->getComponentInfo());
    if (!catalogue.isObject())
        return fail("appEntryDoc");
    const QJsonObject root = catalogue.object();
    if (root.isEmpty())
        return fail("rootObj");
    if (!root.contains("extends"))
        return fail("extValue");
    const QJsonObject extends = root["extends"].toObject();
    if (extends.isEmpty())
        return fail("extObj");
    if (!extends["customui"].isObject())
        return fail("customuiValue");
    entry = QJsonDocument(extends["customui"].toObject());
    return true;
}

void KPluginEntryMgr::loadCustomUi(const QJsonDocument& entry)
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    KPluginUiMgr* const registry = plugins ? plugins->getUIManager() : nullptr;
    if (!registry)
        return log(
            QString("loadCustomUi KPluginManager::%1 failed.").arg(plugins ? "getUIManager" : "getInstance"));
    m_entry = entry;
    // The catalogue can be loaded again, so the previous user interface is removed.
    for (const QPointer<KCustomUi_CustomUIBase>& earlier : std::exchange(m_made, {})) {
        for (const QPointer<QObject>& target : std::vector(m_targets)) {
            if (earlier && target)
                earlier->remove(target);
        }
        delete earlier;
    }
    for (KCustomUi_Base* const handler : registry->getCustomUiHandlerList()) {
        KCustomUi_CustomUIBase* const made = handler ? handler->CreateCustomUI(this, nullptr) : nullptr;
        if (!made)
            continue;
        m_made.emplace_back(made);
        if (!made->load(entry))
            return log("loadCustomUi custom ui load failed.");
        log("loadCustomUi custom ui load success.");
        for (const QPointer<QObject>& target : std::vector(m_targets)) {
            if (target)
                made->copy(target);
        }
    }
    log("loadCustomUi custom ui load end.");
}

void KPluginEntryMgr::copyCustomUi(QObject* target)
{
    forgetTarget(target);
    m_targets.emplace_back(target);
    for (const QPointer<KCustomUi_CustomUIBase>& made : std::vector(m_made)) {
        if (made)
            made->copy(target);
    }
}

// Removes target from the list, and deleted windows too.
void KPluginEntryMgr::forgetTarget(const QObject* target)
{
    const auto isOver = [target](const QPointer<QObject>& known) { return !known || known == target; };
    m_targets.erase(std::remove_if(m_targets.begin(), m_targets.end(), isOver), m_targets.end());
}

void KPluginEntryMgr::removeCustomUi(QObject* target)
{
    forgetTarget(target);
    for (const QPointer<KCustomUi_CustomUIBase>& made : std::vector(m_made)) {
        if (made)
            made->remove(target);
    }
}

#include "moc_KPluginEntryMgr.cpp"
