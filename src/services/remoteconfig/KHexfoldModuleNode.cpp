#include "services/remoteconfig/KHexfoldModuleNode.h"

#include "services/remoteconfig/KHexfoldProxy.h"
#include "services/remoteconfig/LocalDataErrors.h"
#include "services/remoteconfig/khexfoldreader.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

QStringList texts(const QJsonValue& list)
{
    QStringList result;
    for (const QJsonValue& element : list.toArray())
        result << element.toVariant().toString();
    return result;
}

} // namespace

bool KHexfoldModuleNode::readAttributes(qint64 ofProject, const QString& ofId)
{
    projectId = ofProject;
    id = ofId;
    m_attributes = corvane::khexfoldreader::loadAttrs(id, projectId);
    const QJsonDocument document = QJsonDocument::fromJson(m_attributes.toUtf8());
    if (document.isNull())
        return false;
    const QJsonObject object = document.object();
    name = object["name"].toString();
    effectiveTime = object["effective_time"].toVariant().toLongLong();
    expireTime = object["expire_time"].toVariant().toLongLong();
    isGroup = object["is_group"].toBool();
    isFiltered = object["is_filtered"].toBool();
    if (isGroup) {
        subModuleGroups = texts(object["sub_module_groups"]);
        subModules = texts(object["sub_modules"]);
    }
    return true;
}

bool KHexfoldModuleNode::isWanted() const
{
    if (isGroup)
        return true;
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    if (now < effectiveTime || now > expireTime)
        return false;
    if (!isFiltered)
        return true;
    const auto filters = corvane::filterManager();
    QStringList ids;
    return filters && filters->loadIds(projectId, &ids) && ids.contains(id);
}

bool KHexfoldModuleNode::readValue()
{
    const QString expected = corvane::khexfoldreader::loadMd5(id, projectId);
    if (expected.isEmpty()) {
        reportLocalDataError({projectId, id.toLongLong(), KHexfoldLocalDataError::EmptyMD5, {}});
        return false;
    }
    value = corvane::khexfoldreader::loadValue(id, projectId);
    const QString actual = corvane::moduleDigest(id, m_attributes, value);
    if (expected.compare(actual, Qt::CaseInsensitive) == 0)
        return true;
    // The data has just been replaced by a newer version.
    if (corvane::khexfoldreader::loadMd5(id, projectId) != expected)
        return false;
    reportLocalDataError({projectId, id.toLongLong(), KHexfoldLocalDataError::WrongMD5,
                          QString("expected md5 %1, actual md5 %2;").arg(expected, actual)});
    return false;
}

bool KHexfoldModuleNode::load(qint64 ofProject, const QString& ofId)
{
    return readAttributes(ofProject, ofId) && isWanted() && readValue();
}

QString corvane::moduleDigest(const QString& id, const QString& attributes, const QString& value)
{
    const QJsonObject texts = {{id, QJsonObject{{"attrs", attributes}, {"value", value}}}};
    const QByteArray json = QJsonDocument(texts).toJson(QJsonDocument::Compact);
    return QString::fromLatin1(QCryptographicHash::hash(json, QCryptographicHash::Md5).toHex().mid(8, 16));
}

static QString applicableValue(qint64 projectId, qint64 groupId)
{
    KHexfoldModuleNode group;
    if (!group.readAttributes(projectId, QString::number(groupId)) || !group.isGroup || !group.readValue())
        return {};
    for (const QString& id : group.subModules) {
        KHexfoldModuleNode module;
        if (module.load(projectId, id))
            return module.value;
    }
    return {};
}

QString mostApplicableGroupValue(qint64 projectId, qint64 groupId)
{
    constexpr int mostAttempts = 10;
    for (int attempt = 1;; ++attempt) {
        const int version = corvane::khexfoldreader::dataVersion(projectId);
        const QString value = applicableValue(projectId, groupId);
        // Another program may have replaced the data meanwhile.
        if (version == corvane::khexfoldreader::dataVersion(projectId) || attempt == mostAttempts)
            return value;
    }
}
