#pragma once

#include <QStringList>

#include <functional>
#include <optional>

class KxWebViewJSApiHandler;
class QDialog;
class QWidget;

// Dialogs that pages open. A page can be closed while its dialog is open, which deletes the handler and the
// dialog. After waiting for a dialog, check whether the handler still exists.
namespace corvane {

// Returns the page's view, which is the parent for its dialogs, or null if there is none.
QWidget* pageView(const KxWebViewJSApiHandler& handler);

// Shows the dialog, waits for the user and deletes the dialog. Calls `accepted` if the user has accepted it.
// Returns false if the handler has been deleted; then don't use the handler or the call's context. If the
// page already has a dialog, or is another site's page whose dialogs the user has silenced, the dialog
// isn't shown and counts as cancelled.
bool runPageDialog(KxWebViewJSApiHandler& handler, QDialog* dialog, const std::function<void()>& accepted);

// The parameters of a file dialog for a page.
struct FileQuestion
{
    enum Kind { OneFile, Files, Folder, SaveName };

    Kind kind = OneFile;
    QString caption = {};
    // The initial folder, or a proposed file in it.
    QString start = {};
    // The filters, as in "Images (*.png);;Texts (*.txt)".
    QString filter = {};
    QString selectedFilter = {};
};

// Lets the user choose files or a folder. Returns the chosen paths, or an empty list if the user has
// cancelled. If the handler has been deleted, returns nothing.
std::optional<QStringList> askForFiles(KxWebViewJSApiHandler& handler, const FileQuestion& question,
                                       QWidget* parent);

} // namespace corvane
