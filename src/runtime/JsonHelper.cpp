/*
 * Converts between JSON text and Qt's JSON objects and arrays by way of QJsonDocument; text that
 * is invalid, or has the other kind at its top level, gives an empty object or array without an
 * error.
 */
#include "runtime/JsonHelper.h"

#include <QJsonDocument>

namespace JsonHelper {

QJsonObject convertByteArrayToQJson(const QByteArray& text)
{
    return QJsonDocument::fromJson(text).object();
}

QJsonArray convertByteArrayToQJsonArray(const QByteArray& text)
{
    return QJsonDocument::fromJson(text).array();
}

QJsonObject convertStringToQJson(const QString& text)
{
    return convertByteArrayToQJson(text.toUtf8());
}

QString convertQJsonToString(const QJsonObject& object)
{
    return QString::fromUtf8(QJsonDocument(object).toJson(QJsonDocument::Compact));
}

QString convertQJsonToString(const QJsonArray& array)
{
    return QString::fromUtf8(QJsonDocument(array).toJson(QJsonDocument::Compact));
}

} // namespace JsonHelper
