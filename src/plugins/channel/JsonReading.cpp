#include "plugins/channel/JsonReading.h"

#include "plugins/channel/KPluginChannelError.h"

#include <QJsonArray>
#include <QJsonDocument>

#include <cmath>

namespace kpluginchannel {

namespace {

using Error = KPluginChannelError::Error;

void fail(KPluginChannelError* error, Error code, qint64 detail, const QString& text)
{
    if (error)
        error->setError(code, detail, text);
}

bool read(const QJsonObject& object, const QString& key, QJsonValue::Type type, QJsonValue& value,
          KPluginChannelError* error)
{
    value = object.value(key);
    if (value.type() == type)
        return true;
    fail(error, value.isUndefined() ? Error::JsonItemNotFound : Error::JsonItemTypeError, 0, key);
    return false;
}

template<typename Element, typename Convert>
bool readList(const QJsonObject& object, const QString& key, QJsonValue::Type type, Convert convert,
              QList<Element>* elements, KPluginChannelError* error)
{
    QJsonValue value;
    if (!read(object, key, QJsonValue::Array, value, error))
        return false;
    QList<Element> all;
    for (const QJsonValue& element : value.toArray()) {
        if (element.type() != type) {
            fail(error, Error::JsonItemTypeError, 0, key);
            return false;
        }
        all << convert(element);
    }
    *elements = all;
    return true;
}

} // namespace

QJsonObject parseJsonObject(const QByteArray& text, KPluginChannelError* error)
{
    QJsonParseError problem;
    const QJsonDocument document = QJsonDocument::fromJson(text.left(int(qstrlen(text))), &problem);
    if (document.isNull())
        fail(error, Error::JsonParseError, problem.error, problem.errorString());
    else if (!document.isObject())
        fail(error, Error::JsonRootItemTypeError, 0, {});
    return document.object();
}

QByteArray toCompactJson(const QJsonObject& object)
{
    return QJsonDocument(object).toJson(QJsonDocument::Compact);
}

qint64 wholeNumber(const QJsonValue& value)
{
    const QVariant number = value.toVariant();
    if (number.type() == QVariant::LongLong)
        return number.toLongLong();
    constexpr double limit = 9.2e18;
    const double real = value.toDouble();
    return std::abs(real) < limit ? qint64(real) : 0;
}

bool readJsonInt64(const QJsonObject& object, const QString& key, qint64* number, KPluginChannelError* error)
{
    QJsonValue value;
    if (!read(object, key, QJsonValue::Double, value, error))
        return false;
    *number = wholeNumber(value);
    return true;
}

bool readJsonString(const QJsonObject& object, const QString& key, QString* text, KPluginChannelError* error)
{
    QJsonValue value;
    if (!read(object, key, QJsonValue::String, value, error))
        return false;
    *text = value.toString();
    return true;
}

bool readJsonObject(const QJsonObject& object, const QString& key, QJsonObject* member,
                    KPluginChannelError* error)
{
    QJsonValue value;
    if (!read(object, key, QJsonValue::Object, value, error))
        return false;
    *member = value.toObject();
    return true;
}

bool readJsonInt64List(const QJsonObject& object, const QString& key, QList<qint64>* numbers,
                       KPluginChannelError* error)
{
    return readList(object, key, QJsonValue::Double, wholeNumber, numbers, error);
}

bool readJsonObjectList(const QJsonObject& object, const QString& key, QList<QJsonObject>* objects,
                        KPluginChannelError* error)
{
    return readList(
        object, key, QJsonValue::Object, [](const QJsonValue& value) { return value.toObject(); }, objects,
        error);
}

} // namespace kpluginchannel
