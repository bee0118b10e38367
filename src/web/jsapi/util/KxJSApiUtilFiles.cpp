#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "core/KCfdInputBoxBase.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/InputPause.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"

#include <json/json.h>

#include <QDesktopServices>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonObject>
#include <QPointer>
#include <QStandardPaths>
#include <QUrl>

namespace {

QJsonObject descriptionOf(const QString& path)
{
    const QFileInfo file(path);
    if (path.isEmpty() || !file.exists())
        return {{"exists", false}};
    return {{"exists", true},
            {"path", path},
            {"size", QString::number(file.size() / 1024)},
            {"name", file.fileName()},
            {"suffix", file.suffix()}};
}

// Returns whether this machine must use the suite's own file dialog.
bool isSuiteDialogWanted()
{
    return krt::kcmc::support("IsEulerOSInHwpad");
}

} // namespace

QString KxJSApiUtilHandler::defaultPath() const
{
    return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
}

QString KxJSApiUtilHandler::handlePath(const QString& path) const
{
    return corvane::expandPathMacros(path, defaultPath());
}

// Shows the suite's file dialog and returns the first chosen path. If the page has been closed, returns
// nothing.
std::optional<QString> KxJSApiUtilHandler::showFileDialog(const QMap<QString, QString>& wishes)
{
    KCfdInputBoxBase::Parameters input{{"AppName", krt::appName()}};
    for (const char* const hidden : {"IsShowRecentTab", "IsShowCloudTab", "IsShowShareFolderTab",
                                     "IsShowCompanyCloudTab", "IsHideLocalTab"})
        input[hidden] = "0";
    input.insert(wishes);
    KCfdInputBoxBase::Parameters output;
    const QPointer<KxJSApiUtilHandler> self(this);
    const std::unique_ptr<KCfdInputBoxBase> dialog = loadCloudFileDialogProxy();
    if (!dialog)
        return QString();
    dialog->setParams(0, 0, input, output, false);
    if (!jsObject()->callingStranger().isEmpty())
        new corvane::InputPause(this);
    const QString path = dialog->exec(corvane::pageView(*this), 0, {}).value(0);
    return self ? std::make_optional(path) : std::nullopt;
}

void KxJSApiUtilHandler::selectFile(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const bool isMultiple = parameters["multiple"].toBool();
    const auto paths = corvane::askForFiles(
        *this,
        {isMultiple ? corvane::FileQuestion::Files : corvane::FileQuestion::OneFile,
         parameters["caption"].toString(), handlePath(parameters["defaultPath"].toString()),
         parameters["filter"].toStringList().join(";;"), parameters["selectedFilter"].toString()},
        corvane::pageView(*this));
    if (!paths)
        return;
    d->chosenPaths.add(context.page(), ChosenPaths::Reading, *paths);
    QJsonArray files;
    for (const QString& path : *paths)
        files << descriptionOf(path);
    // Pages check the first entry to see whether a file was chosen.
    if (!isMultiple && files.isEmpty())
        files << descriptionOf(QString());
    context.m_result["result"] = JsonHelper::convertQJsonToJsonCpp(QJsonObject{{"fileList", files}});
}

void KxJSApiUtilHandler::selectPath(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString caption = parameters["caption"].toString();
    std::optional<QString> path;
    if (isSuiteDialogWanted()) {
        path = showFileDialog({{"Title", caption},
                               {"IsOpenDirDialog", "1"},
                               {"BusinessFrom", "FD_KxJSApiUtilHandler_getExistingDirectory"}});
    } else if (const auto paths = corvane::askForFiles(
                   *this, {corvane::FileQuestion::Folder, caption, parameters["defaultPath"].toString()},
                   corvane::pageView(*this))) {
        path = paths->value(0);
    }
    if (!path)
        return;
    d->chosenPaths.add(context.page(), ChosenPaths::WritingInside, {*path});
    context.m_result["result"]["path"] = path->toStdString();
}

void KxJSApiUtilHandler::getSaveFileName(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString caption = parameters["caption"].toString();
    const QString proposal = parameters["filePath"].toString();
    const QString filter = parameters["filter"].toString();
    std::optional<QString> path;
    if (isSuiteDialogWanted()) {
        const QFileInfo file(corvane::toNativePath(proposal));
        path = showFileDialog({{"Title", caption},
                               {"Filters", filter},
                               {"selectedFilter", filter},
                               {"InitialName", file.baseName()},
                               {"DefaultExt", file.suffix()},
                               {"OriginalFullName", proposal},
                               {"IsOpenDirDialog", "0"},
                               {"BusinessFrom", "FD_KxJSApiUtilHandler_getSaveFileName"}});
    } else if (const auto paths =
                   corvane::askForFiles(*this, {corvane::FileQuestion::SaveName, caption, proposal, filter},
                                        corvane::pageView(*this))) {
        path = paths->value(0);
    }
    if (!path)
        return;
    d->chosenPaths.add(context.page(), ChosenPaths::Writing, {*path});
    context.m_result["fileName"] = path->toStdString();
    context.m_result["result"] = true;
}

void KxJSApiUtilHandler::openLocalPath(KxWebViewJSContext& context)
{
    const QString path = corvane::toNativePath(parseContextArgs(context, true)["path"].toString());
    if (krt::ksafe::KProcess::checkLocalFileSafe(path) && krt::dirs::isFileFormatSafe(path))
        QDesktopServices::openUrl(QUrl::fromLocalFile(path));
}

void KxJSApiUtilHandler::isFileExist(KxWebViewJSContext& context)
{
    const QString path = corvane::toNativePath(parseContextArgs(context, true)["path"].toString());
    context.m_result["bexist"] = QFileInfo(path).isFile() ? 1 : 0;
}

void KxJSApiUtilHandler::getVEKDriveDisplayName(KxWebViewJSContext& context)
{
    const bool isInternational = krt::i18n::internationalUi();
    context.m_result["result"] =
        (isInternational ? tr("VEK Drive") : krt::product::getVEKDriveDisplayName()).toStdString();
    context.m_result["short"] =
        (isInternational ? tr("Drive") : krt::product::getVEKDriveShortName()).toStdString();
}

void KxJSApiUtilHandler::isWin10VekDriveModeOn(KxWebViewJSContext& context)
{
    context.m_result["result"] = krt::product::isWin10VekDriveModeOn();
}
