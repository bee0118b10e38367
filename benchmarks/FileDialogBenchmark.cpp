/*
 * Times how long a file dialog needs to show a folder of 10,000 empty files, for the suite's
 * dialog and for QFileDialog, and how long a letter typed into a search field takes with and
 * without a file search in another thread. Both dialog structs offer their window as a member with
 * the same name, so one template can show either of them, run the event loop until a view in it
 * has enough rows, and repaint that view. The folder is shared by both dialogs and made before the
 * timed loop.
 */
#include "Beside.h"

#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "support/ShippedSkin.h"

#include <benchmark/benchmark.h>

#include <QAbstractItemView>
#include <QApplication>
#include <QDirIterator>
#include <QElapsedTimer>
#include <QFileDialog>
#include <QKeyEvent>
#include <QTemporaryDir>

#include <atomic>
#include <thread>

// Measures the time until a folder with many files is visible in the file dialog.

namespace {

constexpr int fileCount = 10000;

// The statics make the files at the first call and keep the path for later calls. The folder stays
// until the program ends, when the QTemporaryDir removes it.
const QString& fullFolder()
{
    static const QTemporaryDir folder;
    static const QString path = [] {
        const char* const kinds[] = {"docx", "xlsx", "txt", "png", "pdf"};
        for (int number = 0; number < fileCount; ++number) {
            // The five endings take turns: number 0 becomes "File 0.docx", number 1 "File 1.xlsx"
            // and number 5 is a docx again, so there are 2,000 files of each kind.
            QFile file(folder.filePath(QString("File %1.%2").arg(number).arg(kinds[number % 5])));
            file.open(QFile::WriteOnly);
        }
        return folder.path();
    }();
    return path;
}

struct SuiteDialog
{
    SuiteDialog()
    {
        FileDialogRequest request;
        request.filters = "All files|*.*";
        request.initialDir = fullFolder();
        dialog.prepare(request);
        window = std::make_unique<FileDialogWindow>(dialog, nullptr);
        dialog.setFace(window.get());
    }

    // Declared before the window, which is built on it, so the window is destroyed first.
    KFileDialogEx dialog;
    std::unique_ptr<FileDialogWindow> window;
};

struct QtDialog
{
    QtDialog()
        : window(std::make_unique<QFileDialog>(nullptr, "Open", fullFolder(), "All files (*)"))
    {
        // A native dialog would have no item views of Qt, and fullView() would find nothing in it.
        window->setOption(QFileDialog::DontUseNativeDialog);
        window->setViewMode(QFileDialog::Detail);
    }

    std::unique_ptr<QFileDialog> window;
};

// Counts the rows below the view's root index, because the model may be a tree in which the folder
// is only one branch. Returns null while the folder is still being read.
QAbstractItemView* fullView(const QWidget& window)
{
    for (auto* const view : window.findChildren<QAbstractItemView*>()) {
        if (view->isVisible() && view->model() && view->model()->rowCount(view->rootIndex()) >= fileCount)
            return view;
    }
    return nullptr;
}

template<typename Dialog>
void openFullFolder(benchmark::State& state)
{
    const support::ShippedSkin skin;
    fullFolder();
    for (auto _ : state) {
        // Made inside the loop, so the time includes the construction and the destruction of the
        // dialog.
        const Dialog dialog;
        dialog.window->show();
        QAbstractItemView* view = nullptr;
        // Sleeps until events arrive instead of spinning, and looks for the view again after each
        // batch.
        while (!(view = fullView(*dialog.window)))
            QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Paints at once, where update() would leave the painting for after the measurement.
        view->viewport()->repaint();
    }
}
BENCHMARK_TEMPLATE(openFullFolder, SuiteDialog)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_TEMPLATE(openFullFolder, QtDialog)->Unit(benchmark::kMillisecond)->UseRealTime();

// Types into the search field, either while files are found or while nothing happens.
template<bool IsSearching>
void typeInSearchField(benchmark::State& state)
{
    const support::ShippedSkin skin;
    KSearchCtrl field(1);
    KDrawSearchListCtrl list;
    for (QWidget* const widget : QWidgetList{&field, &list})
        widget->show();
    // Read by the search thread and written by this one. If it starts as false, the thread ends
    // without looking at a file.
    std::atomic<bool> isWanted = IsSearching;
    std::thread search([&] {
        QVector<KSearchResult> found;
        QDirIterator files("/usr", {"*a*"}, QDir::Files, QDirIterator::Subdirectories);
        QElapsedTimer time;
        time.start();
        while (isWanted && files.hasNext()) {
            const QFileInfo file(files.next());
            found.append({file.fileName(), file.path()});
            if (time.hasExpired(200)) {
                // Widgets may only be used in the GUI thread, so the call is queued there with a
                // copy of everything found so far. The search can go on appending to its own list
                // meanwhile.
                QMetaObject::invokeMethod(&list, [&list, found] { list.setResults(found); });
                time.restart();
            }
        }
    });
    for (auto _ : state) {
        QKeyEvent press(QEvent::KeyPress, Qt::Key_A, Qt::NoModifier, "a");
        QCoreApplication::sendEvent(field.innerEdit(), &press);
        // Also delivers results that the search has queued, so their cost is part of the time for
        // a letter.
        QCoreApplication::processEvents();
        if (field.text().size() > 20)
            field.clear();
    }
    // The thread uses the flag and the list by reference, so it must have ended before they are
    // destroyed.
    isWanted = false;
    search.join();
}
BENCHMARK_TEMPLATE(typeInSearchField, true)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK_TEMPLATE(typeInSearchField, false)->Unit(benchmark::kMicrosecond)->UseRealTime();

const Beside besideTyping("Type while files are searched", "typeInSearchField<true>", "the field alone",
                          "typeInSearchField<false>");
const Beside beside("Open a dialog on 10,000 files", "openFullFolder<SuiteDialog>", "QFileDialog",
                    "openFullFolder<QtDialog>");

} // namespace
