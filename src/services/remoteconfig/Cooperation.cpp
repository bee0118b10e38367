#include "services/remoteconfig/Cooperation.h"

#include "runtime/JsonHelper.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QFileInfo>
#include <QSet>

#include <algorithm>

namespace coop {

namespace {

bool isActive(const QString& status, Qt::CaseSensitivity sensitivity)
{
    return status.compare("edit", sensitivity) == 0 || status.compare("subscribe", sensitivity) == 0;
}

bool isThisDevice(const QJsonObject& user, const char* userKey, const char* deviceKey, const QString& userId)
{
    return user[userKey].toString() == userId && user[deviceKey].toString() == KDcInfoCDetail::getUuid();
}

bool hasActiveMember(const QJsonArray& members, const QString& userId, QString& editor)
{
    for (const QJsonValue& value : members) {
        const QJsonObject member = value.toObject();
        const QJsonArray statuses = member["status"].toArray();
        const bool isAnyActive = std::any_of(statuses.begin(), statuses.end(), [](const QJsonValue& status) {
            return isActive(status.toString(), Qt::CaseSensitive);
        });
        if (!isAnyActive || isThisDevice(member, "userid", "deviceid", userId))
            continue;
        const bool isOther = member["userid"].toString() != userId;
        editor = isOther ? "other_user" : "same_" + member["deviceId"].toString();
        return true;
    }
    return false;
}

bool hasActiveUser(const QJsonArray& users, const QString& userId, QString& editor, bool& editedInClient)
{
    bool isFound = false;
    for (const QJsonValue& value : users) {
        const QJsonObject user = value.toObject();
        if (user.isEmpty() || isThisDevice(user, "userId", "deviceId", userId))
            continue;
        const QString status = user["docteamStatus"].toString();
        const QString client = user["clientType"].toString();
        const bool isUserActive = isActive(status, Qt::CaseInsensitive);
        isFound |= isUserActive;
        if (status.compare("edit", Qt::CaseInsensitive) == 0 &&
            client.compare("web", Qt::CaseInsensitive) != 0)
            editedInClient = true;
        if (user["userId"].toString() == userId) {
            if (isFound)
                editor = "same_" + client;
        } else if (isUserActive) {
            editor = "other_user";
            return true;
        }
    }
    return isFound;
}

} // namespace

bool isFileFormatSupportCooperative(const QString& filePath)
{
    static const QSet<QString> suffixes = {"plix", "plixt", "xls", "xlsx", "xlsm", "xltx", "xltm",
                                           "vek",  "vekt",  "doc", "docx", "dot",  "docm"};
    return suffixes.contains(QFileInfo(filePath).suffix().toLower());
}

bool isDocInCooperation(const std::string& statusJson, int version, const QString& userId, QString& editor,
                        bool& editedInClient)
{
    constexpr int firstWithFiles = 2;
    const QJsonObject status = JsonHelper::convertStringToQJson(QString::fromStdString(statusJson));
    if (status.isEmpty())
        return false;
    editedInClient = false;
    if (version < firstWithFiles)
        return hasActiveMember(status["members"].toArray(), userId, editor);
    const QJsonValue file = status["files"].toArray().at(0);
    return hasActiveUser(file["docteam_users"].toArray(), userId, editor, editedInClient);
}

bool enableDocCooperation(const QString&)
{
    return false;
}

} // namespace coop
