#include "runtime/JsonHelper.h"

#include "runtime/KxLoggerLite.h"

#include <QJsonDocument>

#include <json/json.h>

#include <memory>

namespace JsonHelper {

namespace {

Json::StreamWriterBuilder compactWriter()
{
    Json::StreamWriterBuilder builder;
    builder["indentation"] = "";
    builder["commentStyle"] = "None";
    return builder;
}

Json::CharReaderBuilder readerWithComments()
{
    Json::CharReaderBuilder builder;
    builder["collectComments"] = true;
    builder["allowTrailingCommas"] = false;
    return builder;
}

// Ends the string at its first zero character, like other programs that read it.
Json::Value stringValue(const QString& text)
{
    return Json::Value(text.toUtf8().constData());
}

template<class List>
Json::Value listValue(const List& list)
{
    Json::Value array;
    for (const auto& element : list)
        array.append(variantToJsonValue(element));
    return array;
}

void reportUnknownType(const QVariant& variant)
{
    const QString text = QStringLiteral("can not convert type %1 %2")
                             .arg(QString::fromLatin1(variant.typeName()))
                             .arg(reinterpret_cast<quintptr>(&variant), 0, 16);
    KxLoggerLite::writeInfo("corvane", text);
}

// Keeps whole numbers whole. QJsonValue::toDouble() and Qt's JSON texts change those above 2^53, such as IDs
// with 19 digits.
Json::Value fromNumber(const QVariant& number)
{
    constexpr double SignedEnd = 0x1p63;
    constexpr double UnsignedEnd = 0x1p64;
    if (number.userType() == QMetaType::LongLong)
        return Json::Int64(number.toLongLong());
    const double real = number.toDouble();
    if (real >= SignedEnd && real < UnsignedEnd)
        return Json::UInt64(real);
    return qIsFinite(real) ? Json::Value(real) : Json::Value();
}

Json::Value fromQJson(const QJsonValue& value)
{
    switch (value.type()) {
    case QJsonValue::Bool:
        return value.toBool();
    case QJsonValue::Double:
        return fromNumber(value.toVariant());
    case QJsonValue::String:
        return value.toString().toStdString();
    case QJsonValue::Array:
        return convertQJsonToJsonCpp(value.toArray());
    case QJsonValue::Object:
        return convertQJsonToJsonCpp(value.toObject());
    case QJsonValue::Null:
    case QJsonValue::Undefined:
        break;
    }
    return Json::Value();
}

} // namespace

Json::Value convertQJsonToJsonCpp(const QJsonObject& object)
{
    Json::Value result(Json::objectValue);
    for (auto member = object.begin(); member != object.end(); ++member)
        result[member.key().toStdString()] = fromQJson(member.value());
    return result;
}

Json::Value convertQJsonToJsonCpp(const QJsonArray& array)
{
    Json::Value result(Json::arrayValue);
    for (const QJsonValue& element : array)
        result.append(fromQJson(element));
    return result;
}

QJsonObject convertJsonCppToQJson(const Json::Value& value)
{
    return convertStringToQJson(convertJsonValueToString(value));
}

QString convertJsonValueToString(const Json::Value& value)
{
    switch (value.type()) {
    case Json::nullValue:
        return QString();
    case Json::intValue:
        return QString::number(value.asInt64());
    case Json::uintValue:
        return QString::number(value.asUInt64());
    case Json::realValue:
        return QString::number(value.asDouble());
    case Json::stringValue:
        return QString::fromStdString(value.asString());
    case Json::booleanValue:
        return value.asBool() ? QStringLiteral("true") : QStringLiteral("false");
    case Json::arrayValue: {
        QString text;
        for (const Json::Value& element : value)
            text += convertJsonValueToString(element) + ';';
        return text;
    }
    case Json::objectValue:
        return jsonSerialize(value);
    }
    return QString();
}

QString convertVariantToString(const QVariant& variant)
{
    return convertJsonValueToString(variantToJsonValue(variant));
}

QString jsonSerialize(const Json::Value& value)
{
    static const Json::StreamWriterBuilder writer = compactWriter();
    return QString::fromStdString(Json::writeString(writer, value)) + '\n';
}

QString variantMapSerialize(const QVariantMap& map)
{
    return jsonSerialize(variantMapToJsonValue(map));
}

bool parseJsonString(Json::Value& out, const std::string& text)
{
    static const Json::CharReaderBuilder builder = readerWithComments();
    try {
        const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
        return reader->parse(text.data(), text.data() + text.size(), &out, nullptr);
    } catch (const std::exception&) {
        return false;
    }
}

bool parseJsonString(Json::Value& out, const QString& text)
{
    return parseJsonString(out, text.toStdString());
}

QVariant jsonValueToVariant(const Json::Value& value, const QVariant& defaultValue)
{
    switch (value.type()) {
    case Json::nullValue:
        return QString("");
    case Json::intValue:
        return qlonglong(value.asInt64());
    case Json::uintValue:
        return qulonglong(value.asUInt64());
    case Json::realValue:
        return value.asDouble();
    case Json::stringValue:
        return QString::fromStdString(value.asString());
    case Json::booleanValue:
        return value.asBool();
    case Json::arrayValue: {
        QVariantList list;
        for (const Json::Value& element : value)
            list.append(jsonValueToVariant(element));
        return list;
    }
    case Json::objectValue:
        return jsonValueToVariantMap(value);
    }
    return defaultValue;
}

QVariantMap jsonValueToVariantMap(const Json::Value& value)
{
    QVariantMap map;
    if (value.isObject()) {
        for (auto member = value.begin(); member != value.end(); ++member)
            map.insert(QString::fromStdString(member.name()), jsonValueToVariant(*member));
    }
    return map;
}

QVariantMap stringValueToVariantMap(const QString& text)
{
    return jsonValueToVariantMap(convertQJsonToJsonCpp(convertStringToQJson(text)));
}

Json::Value variantToJsonValue(const QVariant& variant)
{
    switch (variant.userType()) {
    case QMetaType::Bool:
        return variant.toBool();
    case QMetaType::Int:
        return variant.toInt();
    case QMetaType::UInt:
        return variant.toUInt();
    case QMetaType::LongLong:
        return Json::Int64(variant.toLongLong());
    case QMetaType::ULongLong:
        return Json::UInt64(variant.toULongLong());
    case QMetaType::Double:
    case QMetaType::Float:
        return variant.toDouble();
    case QMetaType::QVariantMap:
        return variantMapToJsonValue(variant.toMap());
    case QMetaType::QVariantList:
        return listValue(variant.toList());
    case QMetaType::QStringList:
        return listValue(variant.toStringList());
    case QMetaType::QString:
        return stringValue(variant.toString());
    case QMetaType::QByteArray:
        return variant.toByteArray().toStdString();
    case QMetaType::QJsonObject:
        return convertQJsonToJsonCpp(variant.toJsonObject());
    default:
        if (variant.userType() == QMetaType::QObjectStar || variant.userType() >= QMetaType::User)
            reportUnknownType(variant);
        return Json::Value();
    }
}

Json::Value variantMapToJsonValue(const QVariantMap& map)
{
    Json::Value object;
    for (auto entry = map.begin(); entry != map.end(); ++entry)
        object[entry.key().toStdString()] = variantToJsonValue(entry.value());
    return object;
}

} // namespace JsonHelper
