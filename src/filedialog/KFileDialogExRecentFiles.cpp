#include "filedialog/KFileDialogEx.h"

#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "filedialog/OnlineKinds.h"
#include "filedialog/RecentChoice.h"
#include "platform/krt/product.h"
#include "services/domains/ServiceDomains.h"

#include <QFileInfo>

// Confirming a recent file, which may exist only in the cloud.

namespace {

constexpr int CloudFlags = 0x28;

bool isProgram(const QString& type)
{
    return type == "vek" || type == "plix" || type == "vorn" || type == "pdf";
}

// Encodes the characters of a name that have a meaning in an address.
QString inAddress(QString name)
{
    for (const char special : {'%', '&', '#', '+', '='})
        name.replace(special, '%' + QString::number(special, 16).toUpper());
    return name;
}

// Replaces all placeholders in one pass, so that a value that looks like a placeholder stays unchanged.
QString filled(const QString& command, const QMap<QString, QString>& values)
{
    QString result;
    int position = 0;
    while (position < command.size()) {
        const int open = command.indexOf('{', position);
        const int close = open < 0 ? -1 : command.indexOf('}', open);
        const auto value = close < 0 ? values.end() : values.find(command.mid(open + 1, close - open - 1));
        if (open < 0) {
            result += command.mid(position);
            break;
        }
        result += command.mid(position, open - position) + (value == values.end() ? "{" : *value);
        position = value == values.end() ? open + 1 : close + 1;
    }
    return result;
}

QString isGone(const QString& path)
{
    return KFileDialogEx::tr("%1 Path is not exist.Please check that the path is valid")
        .arg(path)
        .replace("\\n", "\n");
}

} // namespace

bool KFileDialogEx::acceptRecentChoice(const QString& name)
{
    RecentChoice choice;
    // If the user has typed another name, the selected file isn't meant.
    if (!m_recentChoices->selectedRecord(choice) || choice.name.trimmed() != name) {
        if (name.isEmpty())
            return true;
        choice = {};
    }
    m_locationReportPending = 3;
    const bool isShared =
        choice.category == "roaming" || (choice.category == "group" && choice.subCategory == "sharefile");
    if (isShared && krt::product::isWin10VekDriveModeOn() &&
        krt::product::getFuncSwitchState("isSupportVekDriveLastRecordWrite", false,
                                         krt::product::KRTRegInfo()))
        m_results.ignoreWriteLastRecord = true;

    if (m_options.returnCloudMetaData) {
        m_results.cloudMetaData.append(choice.flags & CloudFlags ? choice.cloudFileId + '|' + choice.groupId
                                                                 : NoCloudMetaData);
        endWith({});
    } else if (!choice.localPath.isEmpty() && !m_face->awaitDrive(choice.localPath)) {
        return true;
    } else if (choice.localPath.isEmpty() && !choice.cloudFileId.isEmpty()) {
        openFromCloud(choice, name);
    } else if (!choice.cloudFileId.isEmpty() && !QFileInfo::exists(choice.localPath)) {
        m_recentChoices->downloadSelected();
    } else {
        if (choice.localPath.isEmpty()) {
            choice = {};
            choice.localPath = name;
        }
        acceptLocalChoice(choice);
    }
    return true;
}

// Opens a document that exists only in the cloud, by a page or by the program.
void KFileDialogEx::openFromCloud(const RecentChoice& choice, const QString& name)
{
    const auto end = [&](const QString& address) {
        m_results.cloudFileId = choice.cloudFileId;
        endWith(address);
    };
    const QMap<QString, QString> values{
        {"fileid", choice.cloudFileId}, {"groupid", choice.groupId}, {"filename", inAddress(name)}};
    KCoreApplication* const application = corvane::application();
    KOnlineFileConfigMgr* const online = application ? application->onlineFileConfigMgr() : nullptr;
    const QString suffix = QFileInfo(name).suffix();
    if (online && !choice.type.isEmpty() && online->GetFileAppTypeFromMap(suffix) == choice.type) {
        const QString url = online->GetFileOpenUrlFromMap(suffix);
        const QString command = online->GetFileOpenCmdFromMap(suffix);
        const QString widget = online->GetFileOpenWidgetType(suffix);
        const bool hasCommand = !command.isEmpty() && !widget.isEmpty();
        if (hasCommand || !url.isEmpty()) {
            m_results.openOnlineFileUrl = url;
            QString wish = filled(command, values);
            if (online->IsFullUrl(suffix))
                wish = "fullUrl=" + QString::fromLatin1(wish.toUtf8().toHex());
            end(hasCommand ? "plugin://" + widget + '?' + wish : QString());
            return;
        }
    }
    for (const OnlineKind& kind : OnlineKinds) {
        if (choice.type != kind.type)
            continue;
        if (kind.result)
            m_results.*kind.result = true;
        end(filled(kind.page, values));
        return;
    }
    if (choice.hasOnlinePreview && isProgram(choice.type)) {
        const QString base = corvane::domainUrl("pagrio_api_spec");
        end(QString("plugin://pageCloudDocs?url=%1/p/%2&fileid=%2&downprohibited=1&suffix=%3")
                .arg(base, choice.cloudFileId, choice.type));
        return;
    }
    m_recentChoices->openSelected();
}

void KFileDialogEx::acceptLocalChoice(const RecentChoice& choice)
{
    const QString path = choice.localPath;
    const QFileInfo file(path);
    if (!file.isAbsolute() || !file.exists()) {
        const int wish =
            m_options.notFoundFileCallback ? m_options.notFoundFileCallback(this, dialogWindow(), path) : -1;
        if (wish == -1)
            refuse(isGone(path));
        else if (wish == 2)
            endWith({});
    } else if (file.isDir()) {
        m_face->browseTo(DialogPlace(path));
    } else if (!refusesFolder(file.path()) &&
               (m_request.isOpenDialog || m_face->askToReplace(file.fileName()))) {
        m_results.needOpenByCloudLoading =
            choice.locationKind == 1 && isOpenTitle() && isProgram(choice.type);
        m_results.cloudFileId = choice.cloudFileId;
        m_results.setPicEffectTriggered = m_isPictureEffectWanted;
        endWith(path);
    }
}

void KFileDialogEx::endWith(const QString& result)
{
    if (!result.isEmpty())
        m_chosenPaths.append(result);
    m_face->end(false);
}
