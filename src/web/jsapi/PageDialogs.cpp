#include "web/jsapi/PageDialogs.h"

#include "web/bridge/dispatch/InputPause.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QFileDialog>
#include <QMessageBox>
#include <QPointer>
#include <QRegularExpression>
#include <QUrl>

#include <algorithm>

namespace {

// The number of dialogs since the user's last input in the view that makes a page a nuisance.
constexpr int ManyDialogs = 3;

// The state of a view's dialogs.
struct Asking
{
    bool isOpen = false;
    int count = 0;
    qint64 lastInput = 0; // before the last dialog
    QString silentSite;
};

using SharedAsking = std::shared_ptr<Asking>;

} // namespace

Q_DECLARE_METATYPE(SharedAsking)

namespace corvane {

namespace {

// Returns the state of the page's dialogs. A handler without a page belongs to the program itself, whose
// dialogs aren't limited.
SharedAsking askingOf(const KxWebViewJSApiHandler& handler)
{
    KxWebViewAsynJSObject* const page = handler.jsObject();
    if (!page)
        return std::make_shared<Asking>();
    constexpr char Name[] = "asking";
    if (!page->property(Name).isValid())
        page->setProperty(Name, QVariant::fromValue(std::make_shared<Asking>()));
    return page->property(Name).value<SharedAsking>();
}

bool isStranger(const KxWebViewJSApiHandler& handler)
{
    return handler.jsObject() && handler.jsObject()->getSecurityLevel() != KxWebViewSecurity_Own;
}

QUrl askingPage(const KxWebViewJSApiHandler& handler)
{
    return handler.jsObject() ? handler.jsObject()->callingPage() : QUrl();
}

// Returns whether the page may open a dialog. Without limits, a page could block the whole program.
bool mayAsk(const KxWebViewJSApiHandler& handler)
{
    const SharedAsking asking = askingOf(handler);
    if (asking->isOpen || !isStranger(handler) || asking->silentSite.isEmpty())
        return !asking->isOpen;
    // A silenced page can go on to another site.
    return asking->silentSite != siteOf(askingPage(handler)) &&
           lastInputIn(pageView(handler)) > asking->lastInput;
}

// Returns whether the file dialog can quickly compare file names with the filter's patterns.
bool hasFewWildcards(const QString& filter)
{
    const QStringList patterns = filter.split(QRegularExpression(" |;;"));
    return std::all_of(patterns.begin(), patterns.end(), [](const QString& pattern) {
        return pattern.count('*') + pattern.count('?') <= limits::MostWildcards;
    });
}

bool wantsMore(const QString& host, QWidget* parent)
{
    const QPointer<QMessageBox> box =
        new QMessageBox(QMessageBox::Question, host,
                        QObject::tr("This page keeps showing messages. Do you want to see more of them?"),
                        QMessageBox::Yes | QMessageBox::No, parent);
    box->setDefaultButton(QMessageBox::No);
    const bool isWilling = box->exec() == QMessageBox::Yes;
    delete box;
    return isWilling;
}

} // namespace

QWidget* pageView(const KxWebViewJSApiHandler& handler)
{
    KxWebViewJsApiRunner* const view = handler.container();
    return view ? view->getWebView() : nullptr;
}

bool runPageDialog(KxWebViewJSApiHandler& handler, QDialog* dialog, const std::function<void()>& accepted)
{
    if (!mayAsk(handler)) {
        delete dialog;
        return true;
    }
    const QPointer<KxWebViewJSApiHandler> asked(&handler);
    const QPointer<QDialog> open(dialog);
    const SharedAsking asking = askingOf(handler);
    const QUrl page = askingPage(handler);
    const bool canBeSilenced = isStranger(handler);
    const qint64 input = lastInputIn(pageView(handler));
    asking->count = input > std::exchange(asking->lastInput, input) ? 1 : asking->count + 1;
    asking->isOpen = true;
    // A dialog without a parent isn't deleted with the page.
    QObject::connect(&handler, &QObject::destroyed, dialog, &QDialog::reject);
    if (canBeSilenced) {
        new InputPause(dialog);
        // Other windows of the page can't cover what the user agrees to.
        dialog->setWindowFlag(Qt::WindowStaysOnTopHint);
    }
    const int answer = dialog->exec();
    if (asked && open && answer == QDialog::Accepted)
        accepted();
    delete open;
    if (asked && canBeSilenced && asking->count >= ManyDialogs && !wantsMore(page.host(), pageView(handler)))
        asking->silentSite = siteOf(page);
    asking->isOpen = false;
    return asked;
}

std::optional<QStringList> askForFiles(KxWebViewJSApiHandler& handler, const FileQuestion& asked,
                                       QWidget* parent)
{
    if (!mayAsk(handler))
        return QStringList();
    FileQuestion question = asked;
    if (isStranger(handler)) {
        constexpr int LongestCaption = 200;
        constexpr int LongestPath = 4096;
        question.caption.truncate(LongestCaption);
        question.start.truncate(LongestPath);
        if (!hasFewWildcards(question.filter))
            question.filter.clear();
        if (!question.filter.contains(question.selectedFilter))
            question.selectedFilter.clear();
    }
    constexpr QFileDialog::FileMode modes[] = {QFileDialog::ExistingFile, QFileDialog::ExistingFiles,
                                               QFileDialog::Directory, QFileDialog::AnyFile};
    auto* const dialog = new QFileDialog(parent, question.caption);
    // A dialog of the desktop would immediately accept keys that were meant for the page.
    dialog->setOption(QFileDialog::DontUseNativeDialog, isStranger(handler));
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
