#include "GalleryServers.h"
#include "Pages.h"
#include "SuiteProgram.h"
#include "pages/PageParts.h"

#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/services/KAttrSharedMemory.h"
#include "plugins/ui/KCustomUi.h"
#include "plugins/ui/KPluginUiMgr.h"
#include "ui/controls/NuvoButton.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QLabel>
#include <QPointer>
#include <QTimer>

// Shows buttons that plug-ins add to a window, and what programs tell each other about their plug-ins.

namespace {

constexpr char Program[] = "vek";

// The buttons that plug-ins add to this page.
class PluginButtons : public KCustomUi_CustomUIBase
{
public:
    PluginButtons(QObject* parent, QBoxLayout* place, QLabel* state)
        : KCustomUi_CustomUIBase(parent)
        , m_place(place)
        , m_state(state)
    {}

    ~PluginButtons() override { clear(); }

    using KCustomUi_CustomUIBase::load;
    bool load(const QJsonDocument& description) override
    {
        const QJsonArray buttons = description.object()["buttons"].toArray();
        for (const QJsonValue& value : buttons) {
            QString plugin;
            QString text;
            QString image;
            const QJsonObject button = value.toObject();
            if (stringAttribute(button, "plugin", plugin) && stringAttribute(button, "text", text) &&
                stringAttribute(button, "image", image))
                addButton(plugin, text, image);
        }
        return KCustomUi_CustomUIBase::load(description);
    }

    void remove(QObject*) override { clear(); }

private:
    void addButton(const QString& name, const QString& text, const QString& image)
    {
        KPlugin* const plugin = KPluginManager::getInstance()->getPlugin(name);
        if (!plugin || !m_place)
            return;
        auto* const button = new NuvoButton(text);
        m_buttons << button;
        m_place->insertWidget(m_place->count() - 1, button);
        // The button's image is one of the plug-in's files.
        const auto showImage = [=] { button->setIcon(KCustomUi_Helper::getImage(plugin, image)); };
        connect(plugin, &KPlugin::loadSuccess, button, showImage);
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
        showImage();
        connect(plugin, &KPlugin::runFinish, button, [state = m_state, text](bool isFine) {
            if (state)
                state->setText(
                    (isFine ? QObject::tr("\"%1\" is done.") : QObject::tr("\"%1\" couldn't be started."))
                        .arg(text));
        });
        connect(button, &NuvoButton::clicked, plugin,
                [name] { KPluginManager::getInstance()->runPlugin(name, {}); });
    }

    void clear()
    {
        for (const QPointer<NuvoButton>& button : std::exchange(m_buttons, {}))
            delete button;
    }

    const QPointer<QBoxLayout> m_place;
    const QPointer<QLabel> m_state;
    QList<QPointer<NuvoButton>> m_buttons;
};

class PluginPartsPage : public QWidget
{
public:
    PluginPartsPage()
        : m_handler(this)
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        m_added = new QLabel;
        m_added->setWordWrap(true);
        m_buttons = inOneLine({});
        layout->addWidget(group(tr("Buttons that plug-ins add"), {m_buttons, m_added}));
        m_plugins = table(tr("Plug-ins"), {tr("Plug-in"), tr("Version"), tr("State")}, 160);
        m_start = new NuvoButton(tr("&Start \"%1\"").arg(Program));
        m_kill = new NuvoButton(tr("S&top it"));
        m_state = new QLabel;
        m_state->setWordWrap(true);
        layout->addWidget(growingGroup(tr("Plug-ins of the program \"%1\"").arg(Program),
                                       {inOneLine({m_start, m_kill}), m_state, m_plugins}),
                          1);

        connect(m_start, &NuvoButton::clicked, this, &PluginPartsPage::start);
        connect(m_kill, &NuvoButton::clicked, &m_program, &QProcess::kill);
        connect(&m_program, &QProcess::stateChanged, this, &PluginPartsPage::showPlugins);
        connect(&m_looks, &QTimer::timeout, this, &PluginPartsPage::showPlugins);
        showPlugins();
        if (KPluginManager* const manager = KPluginManager::getInstance()) {
            manager->getUIManager()->setCustomUiHandler(&m_handler);
            manager->getUIManager()->load();
        }
    }

    ~PluginPartsPage() override
    {
        m_program.disconnect(this);
        m_program.kill();
        m_program.waitForFinished();
    }

protected:
    void showEvent(QShowEvent*) override
    {
        m_start->setEnabled(areLocalServersUsed() && m_program.state() == QProcess::NotRunning);
        if (!areLocalServersUsed())
            m_added->setText(needsServers());
        else if (!std::exchange(m_isStarted, true))
            start();
        m_looks.start(500);
    }
    void hideEvent(QHideEvent*) override { m_looks.stop(); }

private:
    class Handler : public KCustomUi_Base
    {
    public:
        explicit Handler(PluginPartsPage* page)
            : m_page(page)
        {}

        KCustomUi_CustomUIBase* CreateCustomUI(QObject* parent, IJSApiBrowsersGroup*) override
        {
            return new PluginButtons(parent, qobject_cast<QBoxLayout*>(m_page->m_buttons->layout()),
                                     m_page->m_added);
        }
        QWidget* GetMainWindow() override { return m_page->window(); }

    private:
        PluginPartsPage* const m_page;
    };

    void start()
    {
        startSuiteProgram(m_program, Program, {"/action=runplugins", "/plugins=report"},
                          localServers().productText());
    }

    void showPlugins()
    {
        const QStringList states{tr("Loaded"), tr("Done"), tr("Running")};
        const bool isRunning = m_program.state() != QProcess::NotRunning;
        // A program that was stopped can't remove its records.
        const QList<KAttrSharedMemory::Record> records =
            isRunning ? m_others.recordsOf(Program) : QList<KAttrSharedMemory::Record>();
        m_plugins->clear();
        for (const KAttrSharedMemory::Record& record : records)
            new QTreeWidgetItem(
                m_plugins, {record.attribute.name, record.attribute.version, states.value(record.state)});
        m_start->setEnabled(!isRunning && areLocalServersUsed());
        m_kill->setEnabled(isRunning);
        setProperty("isBusy", isRunning && records.isEmpty()); // images wait
        m_state->setText(m_program.error() == QProcess::FailedToStart
                             ? tr("The program \"%1\" isn't installed.").arg(Program)
                         : !isRunning        ? tr("The program isn't running.")
                         : records.isEmpty() ? tr("The program is loading its plug-ins…")
                                             : tr("Other programs can see these plug-ins while it runs."));
    }

    KAttrSharedMemory m_others;
    QProcess m_program;
    QTimer m_looks;
    bool m_isStarted = false;
    QWidget* m_buttons = nullptr;
    QLabel* m_added = nullptr;
    QTreeWidget* m_plugins = nullptr;
    NuvoButton* m_start = nullptr;
    NuvoButton* m_kill = nullptr;
    QLabel* m_state = nullptr;
    Handler m_handler;
};

QWidget* createPage()
{
    return new PluginPartsPage;
}

const Page page(PageGroup::Services, "pluginparts", "What plug-ins add", "Plug-ins add buttons to a window",
                "KCustomUi_Base, KAttrSharedMemory", createPage);

} // namespace
