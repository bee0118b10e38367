/*
 * Builds the group and key under which a project's data is stored and reads it with readValue().
 * The groups of a project share the prefix from groupPrefix(): "_data" holds the version, module
 * texts and translations, "_ids" the selected modules and "_id_key" the function IDs.
 */
#include "services/remoteconfig/khexfoldreader.h"

#include "platform/krt/kcc.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/TesselProjects.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>

namespace corvane::khexfoldreader {

namespace {

// `kind` brings its own slash: for module "345" of project 60, if that belongs to "khexfold", the
// value is read from group "kzw_60_data" with key "345/value".
QString moduleText(const QString& moduleId, const char* kind, qint64 projectId)
{
    return readValue(dataGroup(projectId), moduleId + kind).toString();
}

} // namespace

QString groupPrefix(qint64 projectId)
{
    return isHexfoldProject(projectId) ? "kzw_" + QString::number(projectId) : QString();
}

QString dataGroup(qint64 projectId)
{
    return groupPrefix(projectId) + "_data";
}

QVariant readValue(const QString& group, const QString& key)
{
    return key.isEmpty() ? QVariant() : krt::kcc::flushRead(key, QVariant(), {0, group});
}

int dataVersion(qint64 projectId)
{
    return readValue(dataGroup(projectId), "config/ver").toInt();
}

bool hasLocalData(qint64 projectId)
{
    return dataVersion(projectId) > 0;
}

QString loadAttrs(const QString& moduleId, qint64 projectId)
{
    return moduleText(moduleId, "/attrs", projectId);
}

QString loadValue(const QString& moduleId, qint64 projectId)
{
    return moduleText(moduleId, "/value", projectId);
}

QString loadMd5(const QString& moduleId, qint64 projectId)
{
    return moduleText(moduleId, "/md5", projectId);
}

bool loadIds(const QString& idsKey, qint64 projectId, QStringList* ids)
{
    const QString group = groupPrefix(projectId) + "_ids";
    // The expiration is in milliseconds since the epoch. A missing one is read as 0 and so counts
    // as expired.
    if (QDateTime::currentMSecsSinceEpoch() > readValue(group, "expiration/" + idsKey).toLongLong())
        return false;
    const QByteArray text = readValue(group, "ids/" + idsKey).toString().toUtf8();
    // The IDs are stored as the text of a JSON array, in which 17 and "17" both give "17". They
    // are appended to `ids`, which isn't cleared. Text that can't be parsed adds none, but the
    // result is still true.
    for (const QJsonValue& id : QJsonDocument::fromJson(text).array())
        *ids << id.toVariant().toString();
    return true;
}

// An empty key leaves functionId unchanged. A missing value, one that isn't a number or one below
// 1 sets it to 0. In all these cases the result is false.
bool loadFunctionId(const QString& functionKey, qint64 projectId, qint64& functionId)
{
    QString error;
    if (functionKey.isEmpty()) {
        error = "function key is empty";
    } else {
        const QString group = groupPrefix(projectId) + "_id_key";
        const QVariant value = readValue(group, functionKey);
        functionId = value.toLongLong();
        if (!value.isValid()) {
            error = QString("Failed to read the function id from %1").arg(group);
        } else if (functionId < 1) {
            error = "functionId <= 0";
            functionId = 0;
        }
    }
    KxLoggerLite::writeInfo("corvane::khexfoldreader::loadFunctionId",
                            QString("function key: %1, result: %2, errMsg: %3")
                                .arg(functionKey, error.isEmpty() ? "true" : "false", error));
    return error.isEmpty();
}

bool loadTranslation(const QString& locale, const QString& placeholder, qint64 projectId, QString* text)
{
    const QVariant translation = readValue(dataGroup(projectId), locale + '/' + placeholder);
    // A stored but empty translation counts as found. If there is none, `text` keeps its content.
    if (translation.isValid())
        *text = translation.toString();
    else
        KxLoggerLite::writeInfo(
            "corvane::khexfoldreader::loadTranslation",
            QString("load translation failed. language :%1, placeholder: %2").arg(locale, placeholder));
    return translation.isValid();
}

QVariantMap loadTranslationsMap(qint64 projectId, const QString& placeholder)
{
    const QString group = dataGroup(projectId);
    // The languages that have a translation are listed under the placeholder. Without this list
    // the loop below has nothing to do and the result is empty.
    const QVariant locales = readValue(group, "i18n/" + placeholder);
    if (!locales.isValid())
        KxLoggerLite::writeInfo(
            "corvane::khexfoldreader::loadTranslationsMap",
            QString("load placeholder locale list failed. placeholder: %1").arg(placeholder));
    QVariantMap translations;
    for (const QString& locale : locales.toStringList()) {
        const QVariant text = readValue(group, locale + '/' + placeholder);
        // A listed language whose text is missing is left out instead of getting an empty text.
        if (text.isValid())
            translations[locale] = text.toString();
    }
    return translations;
}

} // namespace corvane::khexfoldreader
