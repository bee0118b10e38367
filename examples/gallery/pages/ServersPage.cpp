/*
 * Runs a gallery page that starts the local test servers, lists their offers and downloads a file
 * from them. The constructor builds the groups, connects the signals of the tasks and finally
 * calls showServers(), which enables what can be used in the current state. A finished download
 * starts a second one for the checksum, and the state label then tells whether the saved file
 * matches it. One button both starts and cancels the download, depending on the status of m_task.
 */
#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "platform/download/KDownloadTask.h"
#include "servers/ProductFile.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/DesignPixels.h"

#include <QCryptographicHash>
#include <QFile>
#include <QLabel>
#include <QProgressBar>
#include <QTemporaryDir>

// Starts the test servers and downloads a file from them.

namespace {

constexpr char FilePath[] = "/files/20000000.bin";
constexpr int Speed = 2000000; // in bytes per second, slow enough to see the progress

QString megabytes(qint64 bytes)
{
    return QLocale().toString(double(bytes) / 1e6, 'f', 1);
}

// Reads the file to its end and returns the MD5 digest as lowercase hex digits. A file that can't
// be opened or read gives an empty array.
QByteArray digestOf(const QString& path)
{
    QFile file(path);
    QCryptographicHash digest(QCryptographicHash::Md5);
    return file.open(QFile::ReadOnly) && digest.addData(&file) ? digest.result().toHex() : QByteArray();
}

class ServersPage : public QWidget
{
public:
    ServersPage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        // The calls in this list also create the widgets that showServers() and the slots below
        // use, so they must come first.
        for (QWidget* part : {createServers(), createDownload()}) {
            part->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            layout->addWidget(part);
        }
        layout->addWidget(createOffers(), 1);

        // 5000000 of 20000000 bytes give 25. Without a total above zero the bar stays at 0, which
        // also avoids a division by zero.
        connect(&m_task, &KDownloadTask::onProgress, this, [this](TASKID, qint64 total, qint64 done) {
            m_progress->setValue(total > 0 ? int(100 * done / total) : 0);
            m_state->setText(tr("%1 of %2 MB").arg(megabytes(done), megabytes(total)));
        });
        connect(&m_task, &KDownloadTask::onStatus, this,
                [this](TASKID, DownloadStatus before, DownloadStatus now) { showStatus(before, now); });
        // The checksum has the file's address with .md5 appended. This task gets no save path,
        // because the answer is read with getData().
        connect(&m_task, &KDownloadTask::onSuccess, this, [this] {
            run(m_digest, KDownloadParams().setUrl(localServers().url(FilePath + QString(".md5"))));
        });
        connect(&m_digest, &KDownloadTask::onSuccess, this, [this] {
            m_state->setText(m_digest.getData() == digestOf(savedFile()) ? tr("The file is complete.")
                                                                         : tr("The file is damaged."));
        });
        for (const KDownloadTask* task : {&m_task, &m_digest}) {
            connect(task, &KDownloadTask::onError, this, [this](TASKID, const KDownloadErrorInfo& error) {
                m_state->setText(tr("The file couldn't be downloaded: %1").arg(error.description));
            });
        }
        showServers();
    }

private:
    QWidget* createServers()
    {
        m_start = new NuvoButton(tr("Start the test servers"));
        m_address = new QLabel;
        m_address->setTextInteractionFlags(Qt::TextSelectableByMouse);
        m_address->setWordWrap(true);
        auto* use = new NuvoCheckBox;
        use->setText(tr("Use the test servers for all programs"));
        // Set before toggled is connected, so that showing the setting doesn't save it again.
        use->setChecked(servers::isUsedInSuite());
        connect(m_start, &NuvoButton::clicked, this, [this] {
            if (startLocalServers())
                showServers();
            else
                m_address->setText(
                    tr("The test servers couldn't be started: %1").arg(localServers().error()));
        });
        connect(use, &NuvoCheckBox::toggled, this, [this](bool isUsed) {
            if (!servers::useInSuite(localServers(), isUsed))
                m_address->setText(tr("This setting couldn't be saved."));
        });
        return group(tr("Test servers"), {inOneLine({m_start, use}), m_address});
    }

    QWidget* createDownload()
    {
        m_download = new NuvoButton(tr("Download"));
        m_unplug = new NuvoCheckBox;
        m_unplug->setText(tr("Disconnect the test servers"));
        m_progress = named(tr("Download"), new QProgressBar);
        m_state = new QLabel(tr("Nothing downloaded yet"));
        m_state->setWordWrap(true);
        connect(m_download, &NuvoButton::clicked, this,
                [this] { isUnderWay() ? m_task.cancel() : download(); });
        connect(m_unplug, &NuvoCheckBox::toggled, this,
                [](bool isUnplugged) { localServers().setPlugged(!isUnplugged); });
        return group(tr("A download that continues after a lost connection"),
                     {inOneLine({m_download, m_unplug}), m_progress, m_state});
    }

    QWidget* createOffers()
    {
        QTreeWidget* const list = table(tr("Offers of the test servers"), {tr("Offer"), tr("Address")}, 240);
        // A stretched last section would override the resize mode that is set for the address
        // column.
        list->header()->setStretchLastSection(false);
        list->header()->setSectionResizeMode(0, QHeaderView::Stretch);
        list->header()->setSectionResizeMode(1, QHeaderView::ResizeToContents);
        QString purpose;
        // std::exchange() returns the previous purpose and stores the new one, so a row is added
        // only when the purpose changes. Purposes A, A, B give two rows; offers with the same
        // purpose must be neighbours for this.
        for (const servers::Servers::Offer& offer : localServers().offers()) {
            // Some offers can be used with several HTTP methods.
            if (std::exchange(purpose, offer.purpose) != offer.purpose)
                (new QTreeWidgetItem(list, {offer.purpose, offer.path}))->setToolTip(0, offer.purpose);
        }
        return growingGroup(tr("What the test servers offer"), {list});
    }

    void showServers()
    {
        const bool isRunning = localServers().isRunning();
        m_start->setEnabled(!isRunning);
        m_download->setEnabled(isRunning);
        m_unplug->setEnabled(isRunning);
        m_address->setText(isRunning ? tr("They are running at %1.").arg(localServers().url())
                                     : tr("They replace the suite's real servers on this computer."));
    }

    // Pending counts too, because a download that has lost its connection waits in that status and
    // the user must still be able to cancel it.
    bool isUnderWay() const
    {
        return m_task.status() == DownloadStatus::Pending || m_task.status() == DownloadStatus::Running;
    }

    // Attaches a new task to an existing member, so the connections made in the constructor serve
    // each download.
    static void run(KDownloadTask& task, const KDownloadParams& params)
    {
        task.attach(KDownloadMgr::defaultInstance()->createTask(params));
        task.run();
    }

    void download()
    {
        const QString query = QString("?speed=%1").arg(Speed);
        run(m_task, KDownloadParams().setUrl(localServers().url(FilePath + query)).setSavePath(savedFile()));
    }

    void showStatus(DownloadStatus before, DownloadStatus now)
    {
        m_download->setText(isUnderWay() ? tr("Cancel") : tr("Download"));
        // Only the step from Running back to Pending means a lost connection. A download that
        // becomes Pending from another status shows no such message.
        if (now == DownloadStatus::Pending && before == DownloadStatus::Running)
            m_state->setText(tr("The connection was lost. The download continues when it is back."));
        else if (now == DownloadStatus::Cancelled) {
            m_progress->setValue(0);
            m_state->setText(tr("Canceled"));
        }
    }

    QString savedFile() const { return m_folder.filePath("download.bin"); }

    // Deletes the folder and the download in it when the page is destroyed. It is declared before
    // the tasks and so is destroyed after them.
    QTemporaryDir m_folder;
    KDownloadTask m_task;
    KDownloadTask m_digest; // downloads the file's checksum
    NuvoButton* m_start;
    QLabel* m_address;
    NuvoButton* m_download;
    NuvoCheckBox* m_unplug;
    QProgressBar* m_progress;
    QLabel* m_state;
};

QWidget* createPage()
{
    return new ServersPage;
}

// Gets the function and not a widget, because this object is initialised before main() has created
// the application.
const Page page(PageGroup::Services, "servers", "Servers",
                "Test servers on this computer, and a download from them", "KDownloadTask", createPage);

} // namespace
