/*
 * Lets clients list the folders that stand for other providers' drives, once the user has agreed.
 * The settings hold the permissions: authorizeOtherCloud() asks the user, stores an account name
 * and broadcasts the outcome, and the operations read the settings again for each request. Clients
 * send the account name back with a request, where it is turned into the provider and then into
 * the folder. A name that isn't stored leads to no provider, and the request fails.
 */
#include "CloudService.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QDateTime>
#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

// Methods for other providers' drives. Each drive is a folder of this machine, which the user can let the
// suite use.

using namespace vek::zarn;

namespace {

enum Code { Success, NotFound };

// The keys are also parts of the settings' names and the folders' names, so a changed key would
// lose a stored permission. The values are titles for the question.
const QMap<QString, QString>& providers()
{
    static const QMap<QString, QString> names{{"google", "Google"}, {"dropbox", "Dropbox"}};
    return names;
}

QString folderOf(const QString& source)
{
    return krt::dirs::halvaneHome() + "/othercloud/" + source;
}

// Returns an empty string unless the user has allowed access to the drive.
QString accountOf(const QString& source)
{
    return krt::KVEKCloudSettings().value("othercloud/" + source).toString();
}

QString sourceOf(const QString& account)
{
    for (const QString& source : providers().keys()) {
        // A provider without permission has an empty account, which an empty argument would match
        // if it weren't excluded first.
        if (!account.isEmpty() && accountOf(source) == account)
            return source;
    }
    return {};
}

void tell(CloudService& service, const char* step, const QString& source)
{
    std::map<std::string, std::string> actions{
        {"action", "othercloud"}, {"step", step}, {"source", source.toStdString()}};
    // "res" is sent only if an account is stored, so the setting has to be written before this
    // function is called.
    const QString account = accountOf(source);
    if (!account.isEmpty()) {
        const QJsonObject values{{"source", source}, {"svrId", account}, {"cachePath", folderOf(source)}};
        actions["res"] = QJsonDocument(values).toJson(QJsonDocument::Compact).toStdString();
    }
    service.everybody().broadcast([](CloudClientCobClient*) {}, actions);
}

ZarnIpcResult accounts()
{
    ZarnIpcResult answer;
    for (const QString& source : providers().keys()) {
        const QString account = accountOf(source);
        // For example, "google-drive" is mapped to "google|" followed by the folder's path.
        if (!account.isEmpty())
            answer.resultMap[account.toStdString()] = (source + '|' + folderOf(source)).toStdString();
    }
    return answer;
}

// The IDs of folders and files are their paths in the drive.
ZarnIpcResult filesIn(const QString& account, const QString& folderId)
{
    ZarnIpcResult answer;
    const QString source = sourceOf(account);
    answer.resultMap["source"] = source.toStdString();
    const QString root = folderOf(source);
    const QString path = folderId.isEmpty() ? root : platform::pathInside(root, folderId);
    const QDir folder(path); // an empty path would be the current folder
    if (source.isEmpty() || path.isEmpty() || !folder.exists()) {
        // The result is either one of these words or, further down, the JSON array of files.
        answer.result = source.isEmpty() ? "authError" : "listFailed";
        return answer;
    }
    QJsonArray files;
    for (const QFileInfo& file :
         folder.entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot, QDir::DirsFirst | QDir::LocaleAware)) {
        // The ID is relative to the drive's root, not to the listed folder, so that a client can
        // send it back as folderId. The file "b.txt" in the folder "a" has the ID "a/b.txt".
        const QString id = QDir(root).relativeFilePath(file.filePath());
        files.append(QJsonObject{{"type", file.isDir() ? "folder" : "file"},
                                 {"fileId", id},
                                 {"name", file.fileName()},
                                 {"path", '/' + id},
                                 {"size", file.size()},
                                 {"modifyTm", file.lastModified().toString("yyyy-MM-dd hh:mm:ss")}});
    }
    answer.result = QJsonDocument(files).toJson(QJsonDocument::Compact).toStdString();
    return answer;
}

} // namespace

void CloudService::authorizeOtherCloud(const QString& source)
{
    if (!providers().contains(source)) {
        tell(*this, "loginFail", source);
        return;
    }
    static KSkin* const skin = corvane::startSkin();
    Q_UNUSED(skin)
    auto* const question = new NuvoContentDlg(nullptr, NuvoContentDlg::QuestionIcon);
    question->setAttribute(Qt::WA_DeleteOnClose);
    question->setTitle(providers()[source]);
    question->setContent(tr("Allow the suite to view and change your files there?"));
    question->setButtonVisible(NuvoContentDlg::MiddleButton, false);
    connect(question, &QDialog::finished, this, [=](int answer) {
        // The value 1 is QDialog::Accepted. The folder is created before the permission is stored,
        // so if that fails, nothing is stored and clients are told "loginFail".
        const bool isAllowed = answer == 1 && platform::makeUserFolder(folderOf(source));
        if (isAllowed)
            krt::KVEKCloudSettings().setValue("othercloud/" + source, source + "-drive");
        tell(*this, isAllowed ? "login" : "loginFail", source);
    });
    question->show();
}

void addOtherCloudMethods(CloudService& service)
{
    using Answer = Methods::Answer<ZarnIpcResult>;
    service.methods.addOperation("getOtherCloudService",
                                 [](const Methods::Values&, const Answer& answer) { answer(accounts()); });
    service.methods.addOperation("loadOtherCloudFiles",
                                 [](const Methods::Values& values, const Answer& answer) {
                                     // A missing value reads as an empty string. Without "svrId"
                                     // the answer is "authError"; without "foldId" the drive's
                                     // root is listed.
                                     answer(filesIn(values["svrId"], values["foldId"]));
                                 });
    // Does nothing more, because a file in the drive's folder is in the drive.
    service.methods.addOperation("assoOtherCloudFile", [](const Methods::Values& values,
                                                          const Answer& answer) {
        const QString source = sourceOf(values["svrId"]);
        // The source has to be checked first, because the folder for an empty source is the parent
        // of the providers' folders, and a file in any of them would seem to belong to the
        // account.
        const bool isThere = !source.isEmpty() && platform::liesInside(values["filePath"], folderOf(source));
        answer(result(isThere ? Success : NotFound));
    });
}
