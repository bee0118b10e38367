/*
 * Writes a folder into the suite's settings, either as a local path or as the cloud folder that
 * the cloud service reports for it. A request ends with sigRecordSaved(): at once for a local
 * folder or a call that wasn't made, otherwise in onGetCloudItemInfo(). That signal schedules the
 * object's deletion, so each object serves one request.
 */
#include "filedialog/RecordLastSavePathManager.h"

#include "core/CloudUser.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QCryptographicHash>
#include <QDateTime>

namespace {

constexpr int FormatVersion = 1;
constexpr int FolderRecord = 3;
constexpr int IsUsable = 1;

// Base64 of the UTF-8 bytes is plain ASCII, so fromLatin1() loses nothing: "/a" becomes "L2E=".
QString encoded(const QString& text)
{
    return QString::fromLatin1(text.toUtf8().toBase64());
}

// Writes the record of the path into the group. In an existing record, changes only the time and the values
// in changed; a new one also gets those in added.
void saveRecord(const QString& group, const QString& path, QVariantMap changed, const QVariantMap& added)
{
    krt::KVEKCloudSettings settings;
    settings.beginGroup("saveRecord");
    settings.beginGroup(group);
    if (settings.value("recordVer").toInt() == 0)
        settings.setValue("recordVer", FormatVersion);
    // The hash names the record's group, so saving in the same folder again finds the same record.
    const QString name =
        QString::fromLatin1(QCryptographicHash::hash(path.toUtf8(), QCryptographicHash::Md5).toHex());
    // Must come before beginGroup(name), because childGroups() lists the groups inside the current
    // one.
    const bool isNew = !settings.childGroups().contains(name, Qt::CaseInsensitive);
    changed["recordTime"] = QDateTime::currentSecsSinceEpoch();
    if (isNew) {
        changed["recordType"] = FolderRecord;
        changed["recordStatus"] = IsUsable;
        for (auto value = added.begin(); value != added.end(); ++value)
            changed[value.key()] = value.value();
    }
    settings.beginGroup(name);
    settings.setValues(changed);
}

} // namespace

RecordLastSavePathManager::RecordLastSavePathManager(QObject* parent)
    : QObject(parent)
    , m_userId(corvane::cloudUserId())
{
    // deleteLater() waits for the event loop, so the method that emits the signal can still return
    // normally.
    connect(this, &RecordLastSavePathManager::sigRecordSaved, this, &QObject::deleteLater);
}

void RecordLastSavePathManager::requestCloudItemInfo(const QString& path, bool viaCloud)
{
    m_path = path;
    if (!viaCloud)
        saveLocalRecord();
    KCloudSvrProxy* const cloud = viaCloud ? corvane::cloudService() : nullptr;
    const std::string folder = path.toStdString();
    // An empty result counts as a call that wasn't made. No answer would then end the request, so
    // the signal is emitted here.
    const bool isAsked = cloud && !cloud
                                       ->asynCallEx("getCloudItemInfoByCachePath", Q_ARG(std::string, folder),
                                                    this, "onGetCloudItemInfo")
                                       .isEmpty();
    if (!isAsked)
        Q_EMIT sigRecordSaved();
}

void RecordLastSavePathManager::saveLocalRecord() const
{
    saveRecord("local", m_path, {}, {{"locationPath", encoded(m_path)}, {"folderType", "localFolder"}});
}

void RecordLastSavePathManager::onGetCloudItemInfo(bool ok, const QString&,
                                                   const vek::zarn::CloudItemResult& item)
{
    // m_userId dates from the construction, so a late answer is still recorded for the user of
    // that time.
    if (ok && item.code == 0 && !m_userId.isEmpty()) {
        const auto text = [](const std::string& value) { return QString::fromStdString(value); };
        saveRecord(m_userId, text(item.cloudPath), {{"locationPath", encoded(text(item.locationPath))}},
                   {{"cloudPath", encoded(text(item.cloudPath))},
                    {"ids", text(item.ids)},
                    {"groupId", text(item.groupId)},
                    {"fileId", text(item.fileId)},
                    {"linkGroupId", text(item.linkGroupId)},
                    {"folderType", text(item.folderType)},
                    {"companyId", text(item.companyId)}});
    }
    // Emitted after a failure, too, because the object deletes itself only on this signal.
    Q_EMIT sigRecordSaved();
}

#include "moc_RecordLastSavePathManager.cpp"
