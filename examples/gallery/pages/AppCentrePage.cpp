#include "GalleryServers.h"
#include "Pages.h"
#include "SuiteProgram.h"
#include "pages/PageParts.h"

#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/loading/KAppLoadWindow.h"
#include "platform/krt/dirs.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppRunner.h"
#include "ui/controls/NuvoButton.h"

#include <QDir>
#include <QFileSystemWatcher>
#include <QLabel>

// Shows the apps of the catalogue, runs them in this page or in a window, and opens the template store.

namespace {

constexpr int AppRole = Qt::UserRole;

QString templateFolder()
{
    return krt::dirs::diviveData() + "/templates";
}

// The frame with the selected app. Images of the page wait for it.
class Frame : public KAppProxyFrameWidget
{
public:
    explicit Frame(QWidget* parent)
        : KAppProxyFrameWidget(parent)
    {
        setProperty("isBusy", true);
    }

protected:
    void onAppLoadFinished(bool ok) override
    {
        KAppProxyFrameWidget::onAppLoadFinished(ok);
        setProperty("isBusy", false);
    }
};

class AppCentrePage : public QWidget
{
public:
    AppCentrePage()
        : m_apps(KAppMgr::getInstance())
        , m_list(table(tr("Apps"), {tr("App"), tr("What it does"), tr("State")}, 120))
        , m_run(button(tr("&Open in a window"), &AppCentrePage::run))
        , m_load(button(tr("&Download in the background"), &AppCentrePage::load))
        , m_open(button(tr("Open the &template store"), &AppCentrePage::openStore))
        , m_state(new QLabel)
        , m_templates(new QLabel)
        , m_place(new QVBoxLayout)
    {
        m_state->setWordWrap(true);
        m_list->header()->setSectionResizeMode(1, QHeaderView::ResizeToContents);
        auto* const here = new QWidget;
        here->setLayout(m_place);
        here->setMinimumHeight(scaled(160));
        m_place->setContentsMargins(0, 0, 0, 0);
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(group(tr("Available apps"), {m_list, inOneLine({m_run, m_load}), m_state}));
        layout->addWidget(growingGroup(tr("The selected app"), {here}), 1);
        layout->addWidget(group(tr("Templates"), {m_templates, inOneLine({m_open})}));

        connect(m_list, &QTreeWidget::currentItemChanged, this, &AppCentrePage::choose);
        connect(m_apps, &KAppMgr::loadFinished, this, &AppCentrePage::showApps);
        connect(m_apps, &KAppMgr::appListChanged, this, &AppCentrePage::showApps);
        connect(m_apps, &KAppMgr::loadIconFinished, this, &AppCentrePage::showIcons);
        connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &AppCentrePage::showTemplates);
        connect(&m_store, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
            if (error == QProcess::FailedToStart)
                m_templates->setText(tr("The program \"vek\" isn't installed."));
        });
        QDir().mkpath(templateFolder());
        m_watcher.addPath(templateFolder());
        showTemplates();
        showApps();
    }

    ~AppCentrePage() override
    {
        m_store.disconnect(this);
        m_store.terminate();
        m_store.waitForFinished();
    }

private:
    NuvoButton* button(const QString& text, void (AppCentrePage::*click)())
    {
        auto* const button = new NuvoButton(text);
        connect(button, &NuvoButton::clicked, this, click);
        return button;
    }

    KAppObj* current() const
    {
        const QTreeWidgetItem* const item = m_list->currentItem();
        return item ? m_apps->getApp(item->data(0, AppRole).toString()) : nullptr;
    }

    void showApps()
    {
        setProperty("isBusy", !m_apps->isLoaded()); // images wait
        m_list->clear();
        for (KAppObj* const app : m_apps->getAppListByScene({})) {
            auto* const item = new QTreeWidgetItem(
                m_list, {app->getProp("name", {}).toString(), app->getProp("description", {}).toString()});
            item->setData(0, AppRole, app->appId());
            // Prevents duplicate connections, because the list is filled several times.
            for (const auto signal : {&KAppObj::loadSuccess, &KAppObj::loadFailed, &KAppObj::loadCanceled})
                connect(app, signal, this, &AppCentrePage::showStates, Qt::UniqueConnection);
        }
        showIcons();
        showStates();
        const bool hasApps = m_list->topLevelItemCount() > 0;
        if (hasApps && !m_list->currentItem())
            m_list->setCurrentItem(m_list->topLevelItem(0));
        m_open->setEnabled(areLocalServersUsed());
        m_state->setVisible(!hasApps);
        m_state->setText(m_apps->isLoaded() ? needsServers() : tr("Loading the apps…"));
        choose();
    }

    void showIcons()
    {
        for (int row = 0; row < m_list->topLevelItemCount(); ++row) {
            QTreeWidgetItem* const item = m_list->topLevelItem(row);
            if (const KAppObj* const app = m_apps->getApp(item->data(0, AppRole).toString()))
                item->setIcon(0, m_apps->getIcon(app->appInfo().defaultIcon, true));
        }
    }

    void showStates()
    {
        for (int row = 0; row < m_list->topLevelItemCount(); ++row) {
            QTreeWidgetItem* const item = m_list->topLevelItem(row);
            if (KAppObj* const app = m_apps->getApp(item->data(0, AppRole).toString()))
                item->setText(2, app->isLoading()      ? tr("Downloading")
                                 : app->isDownloaded() ? tr("Installed")
                                                       : tr("Not installed"));
        }
    }

    // Shows the selected app. The frame downloads it automatically.
    void choose()
    {
        const KAppObj* const app = current();
        m_run->setEnabled(app);
        m_load->setEnabled(app);
        const QString id = app ? app->appId() : QString();
        if (m_frame && m_frame->appId() == id)
            return;
        delete m_frame;
        if (!app)
            return;
        m_frame = new Frame(this);
        m_frame->setAppId(id);
        m_place->addWidget(m_frame);
    }

    void run()
    {
        const auto context = std::make_shared<KAppContext>();
        context->host = window();
        m_apps->getAppRunner()->runApp(current()->appId(), context, nullptr, 0);
    }

    void load()
    {
        KAppObj* const app = current();
        auto* const progress = new KAppLoadWindow(window(), app, "gallery", this);
        connect(progress, &KAppLoadWindow::cancelBtnClicked, app, &KAppObj::cancelLoad);
        progress->init();
        progress->showWnd();
        app->load(true, false);
        showStates();
    }

    // Opens the template store in another program. Only the programs for texts, spreadsheets and
    // presentations contain it.
    void openStore()
    {
        m_store.setProcessChannelMode(QProcess::ForwardedChannels);
        startSuiteProgram(m_store, "vek", {"/action=store"}, valuesForLocalServers(), true);
    }

    void showTemplates()
    {
        const QStringList names = QDir(templateFolder()).entryList(QDir::Files);
        m_templates->setText(names.isEmpty() ? tr("You have no templates yet.") : names.join(", "));
    }

    KAppMgr* const m_apps;
    QTreeWidget* const m_list;
    NuvoButton* const m_run;
    NuvoButton* const m_load;
    NuvoButton* const m_open;
    QLabel* const m_state;
    QLabel* const m_templates;
    QVBoxLayout* const m_place;
    QPointer<KAppProxyFrameWidget> m_frame;
    QFileSystemWatcher m_watcher;
    QProcess m_store;
};

QWidget* createPage()
{
    return new AppCentrePage;
}

const Page page(PageGroup::Services, "appcentre", "App center",
                "Small apps that are downloaded and run in this window", "KAppMgr, KAppProxyFrameWidget",
                createPage);

} // namespace
