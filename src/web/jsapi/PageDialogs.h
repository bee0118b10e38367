#pragma once

#include <QStringList>

#include <functional>
#include <optional>

class KxWebViewJSApiHandler;
class QDialog;
class QWidget;

// Dialogs that a page asks for. The page can go while one is open, and take its handler and the dialog with
// it: whoever has waited looks first whether there is still somebody to answer.
namespace corvane {

// The page's view, above which its dialogs stand; null when it has none.
QWidget* pageView(const KxWebViewJSApiHandler& handler);

// Waits for the user and deletes the dialog. The function runs when he has accepted it. False when the
// handler has gone: then touch neither it nor the call's context. A page has one dialog at a time: a second
// one counts as given up, and so do all of a stranger's page that the user has silenced.
bool runPageDialog(KxWebViewJSApiHandler& handler, QDialog* dialog, const std::function<void()>& accepted);

struct FileQuestion
{
    enum Kind { OneFile, Files, Folder, SaveName };

    Kind kind = OneFile;
    QString caption = {};
    // A folder, or a file in it that is proposed.
    QString start = {};
    // "Pictures (*.png);;Texts (*.txt)"
    QString filter = {};
    QString selectedFilter = {};
};

// The paths that the user has chosen, none when he gave up; nothing when the handler has gone.
std::optional<QStringList> askForFiles(KxWebViewJSApiHandler& handler, const FileQuestion& question,
                                       QWidget* parent);

} // namespace corvane
