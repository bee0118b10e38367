#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KSignature.h"
#include "servers/PluginPackages.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"

#include <QDateTime>
#include <QFile>
#include <QFormLayout>
#include <QLabel>
#include <QProgressBar>

// Shows a plug-in from the test servers, which is downloaded, repaired if it is damaged, and updated with a
// patch.

namespace {

constexpr int Speed = 1500000; // in bytes per second, slow enough to see the progress

class PluginsPage : public QWidget
{
public:
    PluginsPage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        QWidget* part =
            group(tr("A plug-in and its copy on this computer"),
                  {createButtons(), m_progress = named(tr("Download"), new QProgressBar), createFacts()});
        part->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
        layout->addWidget(part);
        layout->addStretch();
        showCopy();
    }
    ~PluginsPage() override { m_plugin.reset(); }

private:
    QWidget* createButtons()
    {
        auto* line = new QWidget;
        auto* layout = new QHBoxLayout(line);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(scaled(6));
        m_load = new NuvoButton(tr("Load it"));
        m_damage = new NuvoButton(tr("Damage it"));
        m_update = new NuvoButton(tr("Update it"));
        connect(m_load, &NuvoButton::clicked, this, [this] { load(m_number, 0); });
        connect(m_damage, &NuvoButton::clicked, this, [this] { damage(); });
        connect(m_update, &NuvoButton::clicked, this, [this] { load(m_number + 1, m_number); });
        for (QWidget* button : {m_load, m_damage, m_update})
            layout->addWidget(button);
        layout->addStretch();
        return line;
    }

    QWidget* createFacts()
    {
        auto* table = new QWidget;
        auto* form = new QFormLayout(table);
        form->setContentsMargins(0, 0, 0, 0);
        for (auto& [title, label] : {std::pair<QString, QLabel*&>(tr("State:"), m_state),
                                     std::pair<QString, QLabel*&>(tr("Version:"), m_version),
                                     std::pair<QString, QLabel*&>(tr("Folder:"), m_folder)}) {
            label = new QLabel;
            label->setTextInteractionFlags(Qt::TextSelectableByMouse);
            label->setWordWrap(true);
            form->addRow(title, label);
        }
        return table;
    }

    // Loads a version of the plug-in. If there is an older version, downloads a patch, otherwise the whole
    // plug-in.
    void load(int number, int oldNumber)
    {
        if (!startLocalServers()) {
            m_state->setText(tr("The test servers couldn't be started: %1").arg(localServers().error()));
            return;
        }
        if (KSignature::packageKey() != servers::PluginSigner().packageKey()) {
            m_state->setText(needsServers());
            return;
        }
        Attribute record;
        record.name = "gallery_sample";
        record.version = version(number);
        record.type = "resource";
        record.host = "common;gallery";
        const QString query = QString("?speed=%1").arg(Speed);
        record.url = localServers().url("/plugins/gallery_sample/" + record.version + ".7z" + query);
        record.url_diff = localServers().url(
            "/plugins/gallery_sample/$plugin_version$-from-$plugin_diffversion$.7z" + query);
        if (oldNumber)
            record.diff_list = version(oldNumber);

        m_plugin = std::make_unique<KPlugin>(record, false);
        connect(m_plugin.get(), &KPlugin::loadProgress, this, [this](qint64 total, qint64 received) {
            m_progress->setValue(total > 0 ? int(100 * received / total) : 0);
            m_state->setText(tr("%1 of %2 KB").arg(received / 1000).arg(total / 1000));
        });
        connect(m_plugin.get(), &KPlugin::loadSuccess, this, [this, number] {
            m_number = number;
            m_progress->setValue(100);
            showCopy();
        });
        connect(m_plugin.get(), &KPlugin::loadFailed, this, [this] {
            m_state->setText(tr("The plug-in couldn't be loaded: %1").arg(m_plugin->getDownloadErrlog()));
        });
        m_progress->setValue(0);
        m_plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    }

    void damage()
    {
        QFile file(m_plugin->localPath() + "/about.txt");
        if (file.open(QFile::WriteOnly) && file.write("damaged") && file.flush())
            file.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime);
        m_state->setText(tr("A file is damaged. Load the plug-in to repair it."));
    }

    void showCopy()
    {
        const bool isLoaded = m_plugin && m_plugin->state() == KPlugin::Loaded;
        m_damage->setEnabled(isLoaded);
        m_update->setEnabled(isLoaded);
        m_folder->setText(isLoaded ? m_plugin->localPath() : tr("none"));
        m_version->setText(isLoaded ? m_plugin->getProp("version").toString() : version(m_number));
        m_state->setText(isLoaded ? tr("Loaded, verified and complete") : tr("Not loaded yet"));
    }

    static QString version(int number) { return QString("1.0.0.%1").arg(number); }

    std::unique_ptr<KPlugin> m_plugin;
    int m_number = 1;
    NuvoButton* m_load;
    NuvoButton* m_damage;
    NuvoButton* m_update;
    QProgressBar* m_progress;
    QLabel* m_state;
    QLabel* m_version;
    QLabel* m_folder;
};

QWidget* createPage()
{
    return new PluginsPage;
}

const Page page(PageGroup::Services, "plugins", "One plug-in",
                "Download, verify, repair and update a plug-in", "KPlugin", createPage);

} // namespace
