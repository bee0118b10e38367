#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "platform/download/KDownloadTask.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/KPluginUpgradeManager.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"

#include <QFile>
#include <QHeaderView>
#include <QLabel>
#include <QTreeWidget>

// Shows all plug-ins of this program, and how it finds newer versions while it runs.

namespace {

// Returns the plug-in's text. All plug-ins of the test servers have one.
QString textOf(const KPlugin& plugin)
{
    QFile text(plugin.resourceFilePath("about.txt"));
    return text.open(QFile::ReadOnly) ? QString::fromUtf8(text.readLine()).trimmed() : QString();
}

QString stateOf(const KPlugin& plugin)
{
    switch (plugin.state()) {
    case KPlugin::Loading:
        return QObject::tr("Loading");
    case KPlugin::Loaded:
        return QObject::tr("Loaded");
    default:
        return QObject::tr("Not loaded");
    }
}

class PluginListPage : public QWidget
{
public:
    PluginListPage()
        : m_manager(KPluginManager::getInstance())
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(createList(), 1);
        if (!m_manager)
            return;
        connect(m_manager, &KPluginManager::loadFinished, this, &PluginListPage::showPlugins);
        connect(m_manager->getPluginUpgradeManager(), &KPluginUpgradeManager::upgradePluginFinished, this,
                &PluginListPage::showPlugins);
        showPlugins();
    }

private:
    QWidget* createList()
    {
        m_list = table(tr("Plug-ins"),
                       {tr("Name"), tr("Version"), tr("Newer"), tr("Loading"), tr("From"), tr("State")}, 240);
        m_list->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
        connect(m_list, &QTreeWidget::currentItemChanged, this, &PluginListPage::updateButtons);
        m_run = new NuvoButton(tr("&Run"));
        m_publish = new NuvoButton(tr("&Publish a new list"));
        connect(m_run, &NuvoButton::clicked, this, &PluginListPage::run);
        connect(m_publish, &NuvoButton::clicked, this, &PluginListPage::publish);
        m_state = new QLabel;
        m_state->setWordWrap(true);
        return stretched(
            group(tr("Plug-ins of this program"), {m_list, inOneLine({m_run, m_publish}), m_state}), m_list);
    }

    void showPlugins()
    {
        const int current = m_list->indexOfTopLevelItem(m_list->currentItem());
        m_list->clear();
        for (int i = 0; i < m_manager->count(); ++i)
            addPlugin(m_manager->getPluginByIdx(i));
        m_list->setCurrentItem(m_list->topLevelItem(qMax(0, current)));
        updateButtons();
        m_state->setText(areLocalServersUsed() ? QString() : needsServers());
    }

    void addPlugin(KPlugin* plugin)
    {
        const QString name = plugin->getProp("name").toString();
        const KPlugin* const newer = m_manager->getPluginUpgradeManager()->getUpgradedPlugin(name);
        const QString mode = plugin->getProp("mode").toString();
        new QTreeWidgetItem(m_list,
                            {name, plugin->getProp("version").toString(),
                             newer ? newer->getProp("version").toString() : QString(),
                             mode == "auto" ? tr("Automatically") : tr("On request"),
                             plugin->isSetupPlugin() ? tr("Installation") : tr("Server"), stateOf(*plugin)});
        // Prevents duplicate connections, because the list is filled several times.
        connect(plugin, &KPlugin::attrState, this, &PluginListPage::showPlugins, Qt::UniqueConnection);
    }

    void updateButtons()
    {
        m_run->setEnabled(m_list->currentItem());
        m_publish->setEnabled(areLocalServersUsed());
    }

    void run()
    {
        const QString name = m_list->currentItem()->text(0);
        KPlugin* const plugin = m_manager->getPlugin(name);
        auto* const once = new QObject(this);
        connect(plugin, &KPlugin::runFinish, once, [this, once, name, plugin](bool ok) {
            once->deleteLater();
            showPlugins();
            const QString text = textOf(*plugin);
            m_state->setText(!ok              ? tr("%1 couldn't be started.").arg(name)
                             : text.isEmpty() ? tr("%1 is running.").arg(name)
                                              : tr("%1 says: %2").arg(name, text));
        });
        m_state->setText(tr("Loading %1…").arg(name));
        m_manager->runPlugin(name, {});
    }

    void publish()
    {
        m_publication.attach(
            KDownloadMgr::defaultInstance()->createTask(KDownloadParams()
                                                            .setUrl(localServers().url("/plugins/publish"))
                                                            .setOperation(KDownloadParams::Post)));
        disconnect(&m_publication, nullptr, this, nullptr);
        connect(&m_publication, &KDownloadTask::onSuccess, this, [this] {
            m_state->setText(tr("Published. The newer version appears in a moment."));
            m_manager->getPluginUpgradeManager()->reload();
        });
        m_publication.run();
    }

    KPluginManager* const m_manager;
    KDownloadTask m_publication;
    QTreeWidget* m_list = nullptr;
    NuvoButton* m_run = nullptr;
    NuvoButton* m_publish = nullptr;
    QLabel* m_state = nullptr;
};

QWidget* createPage()
{
    return new PluginListPage;
}

const Page page(PageGroup::Services, "pluginlist", "All plug-ins",
                "What this program can load, and newer versions while it runs", "KPluginManager", createPage);

} // namespace
