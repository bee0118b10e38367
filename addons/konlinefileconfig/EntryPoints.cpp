#include "desktop/OnlineFilesAddOn.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

// A file with this name in the resources folder replaces the built-in table.

namespace {

const QString TableName = QStringLiteral("/onlinefiles.json");

QString& resourceFolder()
{
    static QString folder;
    return folder;
}

struct Switch
{
    const char* name;
    bool KOnlineFileInfoStruct::*member;
};

constexpr Switch Switches[] = {
    {"supportConfig", &KOnlineFileInfoStruct::supportConfig},
    {"supportOpenFile", &KOnlineFileInfoStruct::supportOpenFile},
    {"onlineFileType", &KOnlineFileInfoStruct::onlineFileType},
    {"needShowFileSuffix", &KOnlineFileInfoStruct::needShowFileSuffix},
    {"fullUrl", &KOnlineFileInfoStruct::fullUrl},
    {"allowShare", &KOnlineFileInfoStruct::allowShare},
    {"allowCopy", &KOnlineFileInfoStruct::allowCopy},
    {"allowCut", &KOnlineFileInfoStruct::allowCut},
    {"allowCooperateEdit", &KOnlineFileInfoStruct::allowCooperateEdit},
    {"showDuplicateMenu", &KOnlineFileInfoStruct::showDuplicateMenu},
    {"showHistoryVersionMenu", &KOnlineFileInfoStruct::showHistoryVersionMenu},
    {"showTransferMenu", &KOnlineFileInfoStruct::showTransferMenu},
    {"showSendShareFolderMenu", &KOnlineFileInfoStruct::showSendShareFolderMenu},
    {"supportHistoryVersionPreview", &KOnlineFileInfoStruct::supportHistoryVersionPreview},
    {"supportHistoryVersionSaveas", &KOnlineFileInfoStruct::supportHistoryVersionSaveas},
};

KOnlineFileInfoStruct recordOf(const QString& suffix, const QJsonObject& json)
{
    KOnlineFileInfoStruct record;
    record.suffix = suffix;
    record.appType = json["appType"].toString();
    record.title = json["title"].toString();
    record.openUrl = json["openUrl"].toString();
    record.openWidgetType = json["openWidgetType"].toString();
    record.openCmd = json["openCmd"].toString();
    record.svgIconName = record.svgThumbIconName = json["icon"].toString();
    const QJsonArray on = json["switches"].toArray();
    for (const Switch& entry : Switches)
        record.*entry.member = on.contains(entry.name);
    return record;
}

QJsonObject readTable()
{
    for (const QString& path : {resourceFolder() + TableName, ":/konlinefileconfig" + TableName}) {
        QFile file(path);
        const QJsonDocument table =
            file.open(QFile::ReadOnly) ? QJsonDocument::fromJson(file.readAll()) : QJsonDocument();
        if (table.isObject())
            return table.object();
    }
    return {};
}

} // namespace

extern "C" {

Q_DECL_EXPORT void InitOnlineFileConfig() {}

Q_DECL_EXPORT void SetResPath(QString folder)
{
    resourceFolder() = folder;
}

Q_DECL_EXPORT QMap<QString, KOnlineFileInfoStruct> GetOnlineFileInfo()
{
    QMap<QString, KOnlineFileInfoStruct> table;
    const QJsonObject json = readTable();
    for (auto entry = json.begin(); entry != json.end(); ++entry)
        table.insert(entry.key(), recordOf(entry.key(), entry.value().toObject()));
    return table;
}

Q_DECL_EXPORT void UninitOnlineFileConfig() {}
}
