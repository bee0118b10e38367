#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QList>

class KPluginChannelError;

// Reads the channel's documents and says what is wrong with them. Without an error record nobody hears of it.
// What can't be read leaves the place for it as it was; the answer is false then.
namespace kpluginchannel {

// An object, up to the first zero byte; empty when the text is none.
CORVANE_EXPORT QJsonObject parseJsonObject(const QByteArray& text, KPluginChannelError* error = nullptr);
CORVANE_EXPORT QByteArray toCompactJson(const QJsonObject& object);

// The part of a number before the point. 0 for anything else.
qint64 wholeNumber(const QJsonValue& value);
CORVANE_EXPORT bool readJsonInt64(const QJsonObject& object, const QString& key, qint64* number,
                                  KPluginChannelError* error = nullptr);
CORVANE_EXPORT bool readJsonString(const QJsonObject& object, const QString& key, QString* text,
                                   KPluginChannelError* error = nullptr);
CORVANE_EXPORT bool readJsonObject(const QJsonObject& object, const QString& key, QJsonObject* member,
                                   KPluginChannelError* error = nullptr);
// All or nothing: one element of another kind spoils the list.
CORVANE_EXPORT bool readJsonInt64List(const QJsonObject& object, const QString& key, QList<qint64>* numbers,
                                      KPluginChannelError* error = nullptr);
CORVANE_EXPORT bool readJsonObjectList(const QJsonObject& object, const QString& key,
                                       QList<QJsonObject>* objects, KPluginChannelError* error = nullptr);

} // namespace kpluginchannel
