/*
 * Updates a small installation in a temporary folder and lists the first line of each file before
 * and after. applyUpdate() writes two versions, makes a patch from them and applies it to another
 * copy of the first. Each UpdateView does this once with little data in its constructor, and with
 * much more data in a thread when its button is clicked. The thread reports progress and outcome
 * through queued calls, so the widgets are used only in the thread they belong to.
 */
#include "PageParts.h"
#include "Pages.h"

#include "runtime/patching/CUpdateBinPatchManager.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "updates/UpdateMaker.h"

#include <QDir>
#include <QDirIterator>
#include <QHeaderView>
#include <QMap>
#include <QProgressBar>
#include <QTemporaryDir>
#include <QTreeWidget>

#include <thread>

// Updates a small sample of an installation on disk.

namespace {

// The first line of each file in a folder, keyed by the file's path.
using Contents = QMap<QString, QString>;

// Together the two versions cover each kind of change: office and help/Letters differ, fonts/Serif
// stays the same, fonts/Stencil and tools/converter disappear, fonts/Sans and help/Tables are new.
const Contents FirstVersion = {{"office", "Version 1"},
                               {"fonts/Serif", "Version 1"},
                               {"fonts/Stencil", "Version 1"},
                               {"help/Letters", "Version 1"},
                               {"tools/converter", "Version 1"}};
const Contents SecondVersion = {{"office", "Version 2"},
                                {"fonts/Sans", "Version 1"},
                                {"fonts/Serif", "Version 1"},
                                {"help/Letters", "Version 2"},
                                {"help/Tables", "Version 1"}};

struct Outcome
{
    Contents before;
    Contents after;
    // Counts as failed until apply() has returned something else.
    patching::PatchResult result = patching::PatchFailed;
    QString error;
};

// Writes files that begin with the given line. They contain size more bytes, so that the update takes a
// while.
void write(const QString& folder, const Contents& contents, int size)
{
    for (auto entry = contents.begin(); entry != contents.end(); ++entry) {
        const QString path = folder + '/' + entry.key();
        // QFile doesn't create folders. mkpath() creates all that are missing and also succeeds if
        // they exist.
        QDir().mkpath(QFileInfo(path).path());
        QFile file(path);
        file.open(QIODevice::WriteOnly);
        // size is the number of repetitions. For "office" the repeated text has 14 bytes, so 100
        // adds 1,400 bytes and 100,000 adds 1.4 million.
        file.write(entry.value().toUtf8() + '\n' +
                   QByteArray("data of " + entry.key().toUtf8()).repeated(size));
    }
}

// The keys are relative paths with slashes, like those in FirstVersion, so both can be compared.
// Only files are listed, so an empty folder leaves no trace.
Contents read(const QString& folder)
{
    Contents contents;
    for (QDirIterator entry(folder, QDir::Files, QDirIterator::Subdirectories); entry.hasNext();) {
        QFile file(entry.next());
        file.open(QIODevice::ReadOnly);
        contents[QDir(folder).relativeFilePath(file.fileName())] =
            QString::fromUtf8(file.readLine()).trimmed();
    }
    return contents;
}

// Runs in the constructor's thread as well as in the one from start(), so it must not use any
// widget.
Outcome applyUpdate(bool fails, int size, const patching::PatchProgressCallback& progress)
{
    // Removes itself with its content on return. Each call thus starts with new files, and the
    // outcome has to hold copies of all that is shown later.
    const QTemporaryDir home;
    const QString installation = home.filePath("installation");
    write(home.filePath("1"), FirstVersion, size);
    write(home.filePath("2"), SecondVersion, size);
    write(installation, FirstVersion, size);
    // The new version contains a file of the same name as this folder.
    if (fails)
        write(installation, {{"help/Tables/My notes", "Mine"}}, 1);
    updates::makeUpdate(home.filePath("1"), home.filePath("2"), home.filePath("patch"));

    QDir().mkpath(home.filePath("new files"));
    CUpdateBinPatchManager manager;
    manager.setSourceDir(installation);
    manager.setTargetDir(home.filePath("new files"));
    manager.setPatchDir(home.filePath("patch"));
    Outcome outcome;
    // Read after the additional file was written, so that the list shows whether it is still there
    // afterwards.
    outcome.before = read(installation);
    outcome.result = manager.apply(progress, 1);
    outcome.after = read(installation);
    manager.getLastError(nullptr, &outcome.error);
    return outcome;
}

class UpdateView : public Group
{
public:
    UpdateView(const QString& title, const QString& buttonText, bool fails)
        : Group(title)
        , m_fails(fails)
        , m_files(named("Files before and after: " + title, new QTreeWidget))
        , m_bar(named("Progress: " + title, new QProgressBar))
        , m_status(new NuvoLabel)
        , m_button(new NuvoButton(buttonText))
    {
        constexpr int columnWidth = 160;
        m_files->setHeaderLabels({"File", "Before", "After"});
        m_files->setRootIsDecorated(false);
        m_files->header()->setDefaultSectionSize(columnWidth);
        m_button->getThemeSupports()->setFocusFrameEnabled(true);
        connect(m_button, &NuvoButton::clicked, this, &UpdateView::start);

        auto* layout = new QGridLayout(this);
        layout->addWidget(m_files, 0, 0, 1, 2);
        layout->addWidget(m_bar, 1, 0, 1, 2);
        layout->addWidget(m_status, 2, 0);
        layout->addWidget(m_button, 2, 1);
        layout->setColumnStretch(0, 1);

        constexpr int little = 100;
        // Runs in the constructor and holds up the page until it's done, hence the small amount of
        // data. The empty callback means that no progress is reported.
        showOutcome(applyUpdate(m_fails, little, {}));
    }
    // The thread uses this object, so it has to end before the members are destroyed. Destroying a
    // std::thread that is still joinable would also terminate the program. Queued calls that
    // haven't run yet are dropped with their receiver.
    ~UpdateView() override { wait(); }

private:
    void wait()
    {
        if (m_thread.joinable())
            m_thread.join();
    }

    void start()
    {
        constexpr int much = 100'000;
        // The previous thread stays joinable even when its work is done, and assigning to a
        // joinable std::thread terminates the program. The button is disabled during an update, so
        // this wait is short.
        wait();
        m_button->setEnabled(false);
        m_bar->setValue(0);
        m_status->setText("Preparing the update…");
        m_thread = std::thread([this] {
            const auto report = [this](const patching::PatchProgress* progress) {
                // The call runs later in the widget's thread, when the pointer may no longer be
                // valid, so the progress is copied into the lambda.
                QMetaObject::invokeMethod(
                    this, [this, copy = *progress] { showProgress(copy); }, Qt::QueuedConnection);
            };
            const Outcome outcome = applyUpdate(m_fails, much, report);
            // Queued after apply() has returned, so it is handled after the progress that was
            // queued before.
            QMetaObject::invokeMethod(
                this, [this, outcome] { showOutcome(outcome); }, Qt::QueuedConnection);
        });
    }

    void showProgress(const patching::PatchProgress& progress)
    {
        // A negative percentage leaves the bar as it is, and an empty text keeps the previous one.
        if (progress.percent >= 0)
            m_bar->setValue(progress.percent);
        if (!progress.text.isEmpty())
            m_status->setText(progress.text.section('/', -1));
    }

    void showOutcome(const Outcome& outcome)
    {
        const QString none = QChar(0x2013);
        m_files->clear();
        // Joins the files of both times, of which only the names are used. After a successful
        // update, fonts/Stencil has a dash in the last column and fonts/Sans one in the middle.
        Contents all = outcome.before;
        all.insert(outcome.after);
        for (const QString& name : all.keys())
            new QTreeWidgetItem(m_files,
                                {name, outcome.before.value(name, none), outcome.after.value(name, none)});
        const bool isDone = outcome.result == patching::PatchDone;
        // Sets the final position itself, as the last reported percentage may be a different one.
        m_bar->setValue(isDone ? 100 : 0);
        m_status->setText(isDone ? "The new version is installed."
                                 : "\"" + patching::localPath(outcome.error) +
                                       "\" couldn't be installed. The old version was restored.");
        m_button->setEnabled(true);
    }

    const bool m_fails;
    QTreeWidget* const m_files;
    QProgressBar* const m_bar;
    NuvoLabel* const m_status;
    NuvoButton* const m_button;
    // Started and joined only by start() and the destructor, and joined before it is replaced or
    // destroyed.
    std::thread m_thread;
};

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(new UpdateView("An update that succeeds", "&Update again", false));
    layout->addWidget(new UpdateView("An update that fails", "&Try again", true));
    return page;
}

const Page page(PageGroup::Services, "updates", "Updates",
                "An installation is updated, or restored if that fails", "CUpdateBinPatchManager",
                createPage);

} // namespace
