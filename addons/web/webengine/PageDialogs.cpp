#include "Page.h"

#include <QApplication>
#include <QFileDialog>
#include <QInputDialog>
#include <QLabel>
#include <QMessageBox>
#include <QPointer>
#include <QRegularExpression>
#include <QScreen>
#include <QTextDocument>

namespace webengine {

namespace {

// Shows the dialog and passes the user's answer to read. The page can be closed while the dialog is open,
// which deletes the dialog; then read isn't called.
template<typename Dialog, typename Read>
void run(Dialog* dialog, const Read& read)
{
    const QPointer<Dialog> living = dialog;
    const int result = dialog->exec();
    if (!living)
        return;
    read(*dialog, result);
    // read can have shown another dialog, during which the page can have been closed.
    delete living;
}

// The engine's file selection mode for a folder with all its files, which the enumeration doesn't have.
constexpr int UploadFolder = 2;

// The number of messages after which the user can silence a page.
constexpr int ManyDialogs = 3;

// Returns the page's message as its dialogs show it: without its middle if it is too long for the screen,
// because the question is usually at the end.
QString shownMessage(const QString& message)
{
    constexpr int MostCharacters = 3000;
    static const QRegularExpression lineBreak("\\R");
    static const QRegularExpression longWord("(\\S{30})(?=\\S)");
    const QChar placeForBreak(0x200B);
    // Qt makes message boxes half as wide as the screen, but at most 500 pixels. The rest is for the icon,
    // the buttons and the frame.
    const QSize screen = QGuiApplication::primaryScreen()->availableSize();
    const QRect place(0, 0, qMin(screen.width() / 2, 500) - 100, screen.height() - 160);
    const QFontMetrics metrics(QApplication::font());
    for (int length = qMin(message.size(), MostCharacters);; length = length * 9 / 10) {
        const bool isWhole = length == message.size();
        QString text = isWhole ? message : message.left(length / 2) + "\n…\n" + message.right(length / 2);
        text.replace(lineBreak, "\n").replace(longWord, QStringLiteral("\\1") + placeForBreak);
        if (length == 0 || metrics.boundingRect(place, Qt::TextWordWrap, text).height() <= place.height())
            return text;
    }
}

} // namespace

// Returns the name for the titles of the page's dialogs: its site, or the program's name for the program's
// own pages. A frame may have no site of its own.
QString Page::whoAsks(const QUrl& origin) const
{
    if (!origin.host().isEmpty())
        return origin.host();
    const QUrl page = address();
    if (!page.host().isEmpty())
        return page.host();
    return owner().isAllTrusted() ? QCoreApplication::applicationName() : tr("A page");
}

// Offers to silence a page that shows many messages. Otherwise, it could block the whole program.
void Page::offerSilence(const QUrl& origin)
{
    if (++m_dialogs->count < ManyDialogs)
        return;
    m_dialogs->count = 0;
    auto* const box =
        new QMessageBox(QMessageBox::Question, whoAsks(origin),
                        tr("This page keeps showing messages. Do you want to see more of them?"),
                        QMessageBox::Yes | QMessageBox::No, view());
    box->setDefaultButton(QMessageBox::No);
    run(box, [this](QMessageBox&, int button) { m_dialogs->isSilent = button != QMessageBox::Yes; });
}

void Page::javaScriptAlert(const QUrl& origin, const QString& message)
{
    if (m_dialogs->isSilent)
        return;
    const Waiting waiting(*this);
    auto box = new QMessageBox(QMessageBox::Information, whoAsks(origin), shownMessage(message),
                               QMessageBox::Ok, view());
    box->setTextFormat(Qt::PlainText);
    run(box, [&](QMessageBox&, int) { offerSilence(origin); });
}

bool Page::javaScriptConfirm(const QUrl& origin, const QString& message)
{
    // The engine also uses this function to ask whether to leave the page. A silenced page mustn't keep the
    // user from leaving.
    if (m_dialogs->isSilent)
        return message == QCoreApplication::translate("QWebEnginePage",
                                                      "Are you sure you want to leave this page? Changes "
                                                      "that you made may not be saved.");
    const Waiting waiting(*this);
    auto box = new QMessageBox(QMessageBox::Question, whoAsks(origin), shownMessage(message),
                               QMessageBox::Ok | QMessageBox::Cancel, view());
    box->setTextFormat(Qt::PlainText);
    bool isConfirmed = false;
    run(box, [&](QMessageBox&, int button) {
        isConfirmed = button == QMessageBox::Ok;
        offerSilence(origin);
    });
    return isConfirmed;
}

bool Page::askForText(const QUrl& origin, const QString& message, const QString& defaultText, QString* text)
{
    if (m_dialogs->isSilent)
        return false;
    auto dialog = new QInputDialog(view());
    dialog->setWindowTitle(whoAsks(origin));
    dialog->setLabelText(Qt::convertFromPlainText(shownMessage(message), Qt::WhiteSpaceNormal));
    dialog->findChild<QLabel*>()->setWordWrap(true);
    dialog->setTextValue(defaultText);
    bool isAccepted = false;
    run(dialog, [&](QInputDialog& answered, int result) {
        isAccepted = result == QDialog::Accepted;
        *text = answered.textValue();
        offerSilence(origin);
    });
    return isAccepted;
}

QStringList Page::chooseFiles(FileSelectionMode mode, const QStringList& oldFiles, const QStringList&)
{
    const Waiting waiting(*this);
    auto dialog = new QFileDialog(view());
    // Other windows of the page can't cover what the user chooses.
    dialog->setWindowFlag(Qt::WindowStaysOnTopHint);
    // The engine also uses values for a folder and for saving, which the enumeration doesn't have.
    switch (int(mode)) {
    case FileSelectOpenMultiple:
        dialog->setFileMode(QFileDialog::ExistingFiles);
        break;
    case UploadFolder:
        dialog->setFileMode(QFileDialog::Directory);
        break;
    case 3:
        dialog->setAcceptMode(QFileDialog::AcceptSave);
        break;
    default:
        dialog->setFileMode(QFileDialog::ExistingFile);
    }
    if (!oldFiles.value(0).isEmpty())
        dialog->selectFile(oldFiles[0]);
    QStringList files;
    run(dialog, [&](QFileDialog& answered, int result) {
        if (result == QDialog::Accepted)
            files = answered.selectedFiles();
    });
    const bool isFolder = int(mode) == UploadFolder && !files.isEmpty();
    return isFolder && !owner().mayReadFolder(files[0]) ? QStringList() : files;
}

} // namespace webengine
