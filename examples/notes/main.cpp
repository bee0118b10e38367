/*
 * Keeps notes in a database table and shows them in a list. After each addition, showNotes() reads
 * the whole table again, refills the list, and starts two background functions: one writes the
 * text file, the other counts the words. Both work on copies of the texts, so the database and the
 * widgets are used on the GUI thread only.
 */
#include "core/KCoreApplication.h"
#include "platform/Settings.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "runtime/database/KDB.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTaskPoster.h"
#include "ui/controls/NuvoButton.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/SuiteSkin.h"

#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QPointer>
#include <QVBoxLayout>

// Writes the notes to a text file, too. Finishes this before it closes, because the program drops functions
// that haven't begun when it ends.
class Window : public QWidget
{
public:
    void write(const QStringList& notes)
    {
        // Two writes never overlap, so the file ends up with the latest notes.
        finishWriting();
        m_writing = corvane::KThreadPool::globalInstance()->run([notes] {
            platform::writeWholeFile(krt::dirs::diviveData() + "/notes.txt", notes.join('\n').toUtf8());
        });
    }

protected:
    void closeEvent(QCloseEvent*) override { finishWriting(); }

private:
    void finishWriting()
    {
        // Before the first write the future has no state, and waiting for it would be undefined.
        if (m_writing.valid())
            m_writing.wait();
    }

    std::future<void> m_writing;
};

int main(int argc, char** argv)
{
    KCoreApplication application(argc, argv, "notes", "Divive", QString());
    corvane::startSkin();

    const QString folder = krt::dirs::diviveData();
    // The database file needs its folder. mkpath() also succeeds if that exists.
    QDir().mkpath(folder);
    corvane::KDB notes;
    notes.open(folder + "/notes.db", true);
    bool exists = false;
    // If the query itself fails, no table is created.
    if (notes.isTableExist("notes", exists) && !exists)
        notes.createTable("notes", "text TEXT");

    Window window;
    window.setWindowTitle("Notes");
    auto* list = new QListWidget;
    auto* line = new QLineEdit;
    line->setPlaceholderText("New note");
    auto* add = new NuvoButton(KDrawHelper::loadIcon("button_stroke_plus"), "Add");
    auto* summary = new QLabel;
    auto* layout = new QVBoxLayout(&window);
    for (QWidget* widget : QList<QWidget*>{list, line, add, summary})
        layout->addWidget(widget);
    line->setFocus();

    // Captures main()'s variables by reference, which works because they outlive the event loop
    // that calls this.
    const auto showNotes = [&] {
        list->clear();
        QStringList texts;
        corvane::KDBQuery rows;
        for (notes.getItems("notes", rows); !rows.eof(); rows.nextRow())
            texts << rows.getStringField("text");
        list->addItems(texts);
        window.write(texts);
        // Count the words in the background, and show the result on the GUI thread.
        corvane::KThreadPool::globalInstance()->run([texts, label = QPointer<QLabel>(summary)] {
            // Joining with a space keeps the words of neighbouring notes apart: "buy milk" and
            // "call" give 3.
            const int words = texts.join(' ').split(' ', Qt::SkipEmptyParts).size();
            // The label may be deleted before the count is ready. It is checked on the GUI thread,
            // where widgets are deleted, so it can't vanish between the check and its use.
            KThreadTaskPoster::postMainThreadTask([=] {
                if (label)
                    label->setText(QString("%1 words").arg(words));
            });
        });
    };
    QObject::connect(add, &QAbstractButton::clicked, &window, [&] {
        if (line->text().isEmpty())
            return;
        // On failure the text stays in the line, so that the user can try again.
        if (!notes.insertItem("notes", "text", {line->text()}))
            return summary->setText("The note couldn't be saved.");
        line->clear();
        showNotes();
    });
    // Enter takes the same path as the button, including its check for an empty line.
    QObject::connect(line, &QLineEdit::returnPressed, add, &QAbstractButton::click);
    showNotes();

    platform::Settings settings(QSettings::UserScope, "Halvane", "notes");
    window.resize(settings.value("size", QSize(400, 500)).toSize());
    window.show();
    const int result = application.exec();
    // The window is closed by now but still exists, so its last size can be read.
    settings.setValue("size", window.size());
    return result;
}
