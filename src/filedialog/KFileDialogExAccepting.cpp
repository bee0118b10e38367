/*
 * Turns a confirmation into a result, a change of folder or a refusal. acceptChoice() sorts the
 * input and hands files to open to acceptFiles(), a name to save to acceptSaving(), and a choice
 * of folders to acceptFolderResult(). The first two check the disk and pass their paths to
 * finish(), which stores them in m_chosenPaths and ends the window; folders go to
 * m_results.openDirResults instead. refuse() just shows a message, so the dialog stays open for
 * another try.
 */
#include "core/PathHelpers.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/TypedNames.h"

#include <QDir>

#include <algorithm>

// What confirming means where no rule of the clouds or of the recent files decides it.

namespace {

QString cannotBeFound(const QString& path)
{
    return KFileDialogEx::tr("%1\nThis file doesn't exist. Please check its name.").arg(path);
}

QString cannotBeSaved(const QString& path)
{
    return KFileDialogEx::tr("%1\nYou don't have permission to save here. Choose another folder.").arg(path);
}

QString isNoFolder(const QString& path)
{
    return KFileDialogEx::tr("%1\nThis folder doesn't exist.").arg(path);
}

} // namespace

void KFileDialogEx::refuse(const QString& message)
{
    m_face->showMessage(message, m_request.title);
}

void KFileDialogEx::acceptChoice()
{
    // Search results come from the selection alone, so this precedes onOkCommand() and the name
    // field, neither of which is consulted here. With nothing selected, nothing happens.
    if (m_face->currentPageKind() == DialogPage::Search) {
        const QStringList found = m_face->selectedPaths();
        if (found.size() == 1 && QFileInfo(found.first()).isDir()) {
            m_face->switchPage(DialogPage::Files);
            m_face->browseTo(DialogPlace(found.first()));
        } else if (!found.isEmpty()) {
            acceptFiles(found);
        }
        return;
    }
    if (onOkCommand())
        return;
    if (m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog) {
        acceptFolderResult();
        return;
    }
    const QString text = m_face->fileNameText().trimmed();
    if (text.isEmpty()) {
        // With nothing typed, a selected folder is entered.
        const QStringList selected = m_face->selectedPaths();
        if (selected.size() == 1 && QFileInfo(selected.first()).isDir())
            m_face->browseTo(DialogPlace(selected.first()));
        return;
    }
    if (corvane::isNetworkAddress(text)) {
        refuse(cannotBeFound(text));
        return;
    }
    const TypedNames names = TypedNames::read(m_face->fileNameText(), currentFolderPath());
    // This test comes first because QFileInfo would resolve a relative path against the working
    // directory of the process, not against the folder that is shown.
    if (std::any_of(names.paths.begin(), names.paths.end(), QDir::isRelativePath)) {
        refuse(m_request.isOpenDialog ? cannotBeFound(text) : cannotBeSaved(text));
    } else if (!names.pattern.isEmpty()) {
        m_face->setNameFilter(names.pattern);
    } else if (names.paths.size() == 1 && QFileInfo(names.paths.first()).isDir()) {
        // The typed text stays in the field if the folder can't be shown.
        if (m_face->browseTo(DialogPlace(names.paths.first())))
            m_face->setFileNameText(QString());
    } else if (m_request.isOpenDialog) {
        acceptFiles(names.paths);
    } else if (names.paths.size() > 1) {
        refuse(tr("Invalid file name, please enter the correct file name"));
    } else if (text.endsWith('/')) {
        // An existing folder was handled above, so a name such as "/tmp/new/" gets here only if it
        // isn't a folder.
        refuse(isNoFolder(names.paths.first()));
    } else if (!names.paths.isEmpty()) {
        acceptSaving(names.paths.first(), names.isQuoted);
    }
}

void KFileDialogEx::acceptFiles(const QStringList& paths)
{
    for (const QString& path : paths) {
        const QFileInfo file(path);
        if (!file.exists()) {
            refuse(cannotBeFound(path));
            return;
        }
        if (file.isDir()) {
            refuse(tr("%1\nThis is a folder. Please choose files only.").arg(path));
            return;
        }
        if (!file.isReadable()) {
            refuse(tr("%1\nYou don't have permission to open this file.").arg(path));
            return;
        }
    }
    // A length of -1 keeps the whole list. Without multiple selection, three typed files are all
    // checked above, but only the first is returned.
    finish(paths.mid(0, m_options.allowMultiSelect ? -1 : 1));
}

void KFileDialogEx::acceptSaving(const QString& typedPath, bool isQuoted)
{
    // A quoted name is taken literally; any other goes through withExtension() first, so the
    // checks below see the final path.
    const QString path =
        isQuoted ? typedPath
                 : withExtension(typedPath, m_allFilters, chosenFilterIndex(), m_request.defaultExtension);
    const QFileInfo file(path);
    const QFileInfo folder(file.path());
    if (!folder.isDir()) {
        refuse(isNoFolder(file.path()));
    } else if (file.isDir()) {
        // An existing file must be writable itself. A new one needs a folder with both write and
        // execute permission, or it can't be created there.
        refuse(tr("%1\nA folder with this name already exists.").arg(path));
    } else if (file.exists() ? !file.isWritable() : !folder.isWritable() || !folder.isExecutable()) {
        refuse(cannotBeSaved(path));
    } else if (!m_request.confirmsOverwriting || !file.exists() ||
               m_face->ask(tr("The file already exists. Is it replaced?"), m_request.title)) {
        m_results.fileNameHasQuotes = isQuoted;
        finish({path});
    }
}

void KFileDialogEx::acceptFolderResult()
{
    QStringList& folders = m_results.openDirResults;
    folders.clear();
    for (const QString& path : m_face->selectedPaths()) {
        if (QFileInfo(path).isDir() && (path != "/" || m_options.allowSelectRoot))
            folders.append(path);
    }
    // Without a usable selection, the folder that is shown becomes the result. If there is none
    // either, the dialog stays open.
    const QString shown = currentFolderPath();
    if (folders.isEmpty() && !shown.isEmpty())
        folders.append(shown);
    if (!folders.isEmpty())
        m_face->end(true);
}

void KFileDialogEx::finish(const QStringList& paths)
{
    m_chosenPaths.clear();
    for (const QString& path : paths) {
        const QFileInfo file(path);
        // QFileInfo::exists() follows links, so a dangling link keeps its own path;
        // canonicalFilePath() would return an empty string for it.
        const bool isFollowed = m_options.dereferenceLinks && file.isSymLink() && file.exists();
        m_chosenPaths.append(isFollowed ? file.canonicalFilePath() : path);
    }
    m_face->end(true);
}
