#include "web/jsapi/PageDialogs.h"

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QFileDialog>
#include <QPointer>

namespace corvane {

QWidget* pageView(const KxWebViewJSApiHandler& handler)
{
    KxWebViewJsApiRunner* const view = handler.container();
    return view ? view->getWebView() : nullptr;
}

bool runPageDialog(KxWebViewJSApiHandler& handler, QDialog* dialog, const std::function<void()>& accepted)
{
    const QPointer<KxWebViewJSApiHandler> asked(&handler);
    const QPointer<QDialog> open(dialog);
    // One without a parent would stay.
    QObject::connect(&handler, &QObject::destroyed, dialog, &QDialog::reject);
    const int answer = dialog->exec();
    if (asked && open && answer == QDialog::Accepted)
        accepted();
    delete open;
    return asked;
}

std::optional<QStringList> askForFiles(KxWebViewJSApiHandler& handler, const FileQuestion& question,
                                       QWidget* parent)
{
    constexpr QFileDialog::FileMode modes[] = {QFileDialog::ExistingFile, QFileDialog::ExistingFiles,
                                               QFileDialog::Directory, QFileDialog::AnyFile};
    auto* const dialog = new QFileDialog(parent, question.caption);
    dialog->setFileMode(modes[question.kind]);
    if (question.kind == FileQuestion::SaveName)
        dialog->setAcceptMode(QFileDialog::AcceptSave);
    if (question.kind == FileQuestion::Folder)
        dialog->setOption(QFileDialog::ShowDirsOnly);
    if (!question.filter.isEmpty())
        dialog->setNameFilters(question.filter.split(";;", Qt::SkipEmptyParts));
    if (!question.selectedFilter.isEmpty())
        dialog->selectNameFilter(question.selectedFilter);
    const QFileInfo start(question.start);
    if (start.isDir()) {
        dialog->setDirectory(start.absoluteFilePath());
    } else if (!question.start.isEmpty()) {
        dialog->setDirectory(start.absolutePath());
        dialog->selectFile(start.fileName());
    }
    QStringList paths;
    const bool isAsked = runPageDialog(handler, dialog, [&] { paths = dialog->selectedFiles(); });
    return isAsked ? std::make_optional(paths) : std::nullopt;
}

} // namespace corvane
