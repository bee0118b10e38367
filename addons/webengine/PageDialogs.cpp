/*
 * Shows the dialogs that a page asks for: messages, questions, text input and file choice. Each
 * method builds a dialog with the page's view as parent, then hands it to run(), which waits for
 * the user and passes the answer to a callback. The methods set their result to a refusal
 * beforehand, so a dialog that is cancelled or vanishes with the page counts as refused.
 */
#include "Page.h"

#include <QCoreApplication>
#include <QFileDialog>
#include <QInputDialog>
#include <QMessageBox>
#include <QPointer>

namespace webengine {

namespace {

// The page may be closed while its dialog is open, which then goes with the page's widget. The result is read
// only when the user has given one.
template<typename Dialog, typename Read>
void run(Dialog* dialog, const Read& read)
{
    const QPointer<Dialog> living = dialog;
    // exec() runs its own event loop, so anything can happen before it returns, even the deletion
    // of the view and with it the dialog. The QPointer is null then, and read is never called.
    const int result = dialog->exec();
    if (!living)
        return;
    read(*dialog, result);
    delete dialog;
}

QString titleOf(const QUrl& origin)
{
    return origin.host().isEmpty() ? QCoreApplication::applicationName() : origin.host();
}

} // namespace

void Page::javaScriptAlert(const QUrl& origin, const QString& message)
{
    const Waiting waiting(*this);
    auto box = new QMessageBox(QMessageBox::Information, titleOf(origin), message, QMessageBox::Ok, view());
    // By default the box would guess the format and could render tags in the page's message.
    box->setTextFormat(Qt::PlainText);
    run(box, [](QMessageBox&, int) {});
}

bool Page::javaScriptConfirm(const QUrl& origin, const QString& message)
{
    const Waiting waiting(*this);
    auto box = new QMessageBox(QMessageBox::Question, titleOf(origin), message,
                               QMessageBox::Ok | QMessageBox::Cancel, view());
    box->setTextFormat(Qt::PlainText);
    bool isConfirmed = false;
    run(box, [&](QMessageBox&, int button) { isConfirmed = button == QMessageBox::Ok; });
    return isConfirmed;
}

bool Page::askForText(const QUrl& origin, const QString& message, const QString& defaultText, QString* text)
{
    auto dialog = new QInputDialog(view());
    dialog->setWindowTitle(titleOf(origin));
    // An input dialog has no setting for the text format, so "<b>" becomes "&lt;b&gt;" instead.
    dialog->setLabelText(message.toHtmlEscaped());
    dialog->setTextValue(defaultText);
    bool isAccepted = false;
    run(dialog, [&](QInputDialog& answered, int result) {
        // The text is stored after a cancel too, so only the returned value tells whether it
        // counts. If the dialog vanishes, *text stays as it was.
        isAccepted = result == QDialog::Accepted;
        *text = answered.textValue();
    });
    return isAccepted;
}

QStringList Page::chooseFiles(FileSelectionMode mode, const QStringList& oldFiles, const QStringList&)
{
    const Waiting waiting(*this);
    auto dialog = new QFileDialog(view());
    // The engine also asks for a folder and for a name to save under, which have no names here.
    switch (int(mode)) {
    case FileSelectOpenMultiple:
        dialog->setFileMode(QFileDialog::ExistingFiles);
        break;
    case 2:
        dialog->setFileMode(QFileDialog::Directory);
        break;
    case 3:
        dialog->setAcceptMode(QFileDialog::AcceptSave);
        break;
    default:
        dialog->setFileMode(QFileDialog::ExistingFile);
    }
    // value(0) gives an empty string for an empty list, so no index is out of range. Only the
    // first old file is preselected.
    if (!oldFiles.value(0).isEmpty())
        dialog->selectFile(oldFiles[0]);
    QStringList files;
    run(dialog, [&](QFileDialog& answered, int result) {
        if (result == QDialog::Accepted)
            files = answered.selectedFiles();
    });
    return files;
}

} // namespace webengine
