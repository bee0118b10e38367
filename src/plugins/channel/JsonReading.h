#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QList>

class KPluginChannelError;

// Reads the channel's JSON documents. If a value can't be read, the functions return false, leave the output
// unchanged and describe the problem in error, unless that is null.
namespace kpluginchannel {

// Returns the object that `text` contains up to its first zero byte, or an empty object if `text` isn't a
// JSON object.
CORVANE_EXPORT QJsonObject parseJsonObject(const QByteArray& text, KPluginChannelError* error = nullptr);
CORVANE_EXPORT QByteArray toCompactJson(const QJsonObject& object);

// Returns a number without its fraction, or 0 if `value` isn't a number.
qint64 wholeNumber(const QJsonValue& value);
CORVANE_EXPORT bool readJsonInt64(const QJsonObject& object, const QString& key, qint64* number,
                                  KPluginChannelError* error = nullptr);
CORVANE_EXPORT bool readJsonString(const QJsonObject& object, const QString& key, QString* text,
                                   KPluginChannelError* error = nullptr);
CORVANE_EXPORT bool readJsonObject(const QJsonObject& object, const QString& key, QJsonObject* member,
                                   KPluginChannelError* error = nullptr);
// Reads a list of numbers. If one element isn't a number, returns false and leaves `numbers` unchanged.
CORVANE_EXPORT bool readJsonInt64List(const QJsonObject& object, const QString& key, QList<qint64>* numbers,
                                      KPluginChannelError* error = nullptr);
// Reads a list of objects. If one element isn't an object, returns false and leaves `objects` unchanged.
CORVANE_EXPORT bool readJsonObjectList(const QJsonObject& object, const QString& key,
                                       QList<QJsonObject>* objects, KPluginChannelError* error = nullptr);

} // namespace kpluginchannel
