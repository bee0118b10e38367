/*
 * Converts between the values of pages and Qt's types, checks the arguments of page calls and
 * builds their answers. The two converters work recursively: maps become JSON objects and lists
 * become arrays, and their members go through the same converters. Answers share one shape, an
 * object with the keys code, errormsg and result, which is returned as an object or as JSON text.
 * Checks report a failure by filling the caller's error value, and leave it unchanged otherwise.
 */
#include "web/bridge/values/KJSApiUtil.h"

#include "platform/kbase/SAFEARRAY.h"
#include "runtime/JsonHelper.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/KJSONValue.h"

#include <QDateTime>
#include <QDir>
#include <QRegularExpression>

namespace {

using JsonPointer = kbase::xo_comptr<IJSONValue>;

const QString Code = QStringLiteral("code");
const QString Error = QStringLiteral("errormsg");
const QString Result = QStringLiteral("result");

JsonPointer newJson()
{
    JsonPointer json;
    KJSONValue::Create(json.receive());
    return json;
}

KJSVariant text(const QString& content)
{
    KJSVariant value;
    value.setString(content);
    return value;
}

// The pointer gives up its reference to the variant, so the object isn't released when this
// function ends.
KJSVariant object(JsonPointer json)
{
    return jsValue(VT_UNKNOWN, &VARIANT::object, static_cast<IUnknown*>(json.detach()));
}

// Returns false in every case, so that a check can be written as "condition || fail(error,
// reason)".
bool fail(KJSVariant& error, const char* reason)
{
    error = text(reason);
    return false;
}

JsonPointer answer(VARIANT_BOOL code, const QString& error, const KJSVariant& result)
{
    JsonPointer json = newJson();
    json->SetValue(Code, jsValue(VT_BOOL, &VARIANT::boolean, code));
    json->SetString(Error, error);
    json->SetValue(Result, result);
    return json;
}

// Takes lists of QVariant as well as of QString, because a QString converts to a QVariant
// implicitly.
template<typename List>
KJSVariant toArray(const List& list)
{
    KJSVariantList values;
    values.reserve(std::size_t(list.size()));
    for (const auto& element : list)
        values.push_back(KJSApiUtil::ConvertQVariantToJSVariant(element));
    return KJSApiUtil::listToVariant(values);
}

// The counterpart of toArray. An element that is an array itself becomes a nested list, because
// the converter calls this function again.
QVariantList toList(const SAFEARRAY* array)
{
    KJSVariantList values;
    flattenSafeArray(array, values);
    QVariantList list;
    for (const KJSVariant& value : values)
        list.append(KJSApiUtil::ConvertJSVariantToQVariant(&value));
    return list;
}

} // namespace

QVariant KJSApiUtil::ConvertJSVariantToQVariant(const VARIANT* value)
{
    // A null pointer and a kind without a case both give an invalid QVariant.
    if (!value)
        return {};
    // This has to come before the switch: the flag is part of the type, so a reference would match
    // none of the cases.
    if (value->type & VT_BYREF) {
        const KJSVariant followed = followReference(*value);
        return ConvertJSVariantToQVariant(&followed);
    }
    switch (value->type) {
    case VT_I2:
        // The 16-bit kinds widen to int, so they don't keep their kind on the way back: a VT_I2 of
        // 7 returns as a VT_I4 of 7.
        return int(value->int16);
    case VT_I4:
    case VT_INT:
        return value->int32;
    case VT_UI2:
        return int(value->uint16);
    case VT_UI4:
        return value->uint32;
    // Pages only have floating-point numbers of this size.
    case VT_I8:
        // Whole numbers beyond 2 to the power of 53 can be rounded: 9007199254740993 becomes
        // 9007199254740992.
        return double(value->int64);
    case VT_UI8:
        return double(value->uint64);
    case VT_R4:
        return value->float32;
    case VT_R8:
        return value->float64;
    case VT_BOOL:
        // Any value other than 0 counts as true, not just VARIANT_TRUE, which is -1.
        return value->boolean != VARIANT_FALSE;
    case VT_BSTR:
        return fromBSTR(value->string);
    case VT_DATE:
        return fromVariantDate(value->float64);
    case VT_UNKNOWN:
        // An object that isn't JSON gives an empty map here, not an invalid value.
        return convertJSVariantToQVariantMap(value);
    case VT_ARRAY | VT_VARIANT:
    case VT_SAFEARRAY:
        return toList(value->array);
    default:
        return {};
    }
}

KJSVariant KJSApiUtil::ConvertQVariantToJSVariant(const QVariant& value)
{
    // The cast allows the cases to use the QMetaType numbers, which QVariant's own types share. A
    // type without a case gives an empty value.
    switch (int(value.type())) {
    case QMetaType::Bool:
        return jsValue(VT_BOOL, &VARIANT::boolean, value.toBool() ? VARIANT_TRUE : VARIANT_FALSE);
    case QMetaType::Int:
        return jsValue(VT_I4, &VARIANT::int32, value.toInt());
    case QMetaType::UInt:
        return jsValue(VT_UI4, &VARIANT::uint32, value.toUInt());
    case QMetaType::LongLong:
        return jsValue(VT_I8, &VARIANT::int64, value.toLongLong());
    case QMetaType::ULongLong:
        return jsValue(VT_UI8, &VARIANT::uint64, value.toULongLong());
    case QMetaType::Double:
        return jsValue(VT_R8, &VARIANT::float64, value.toDouble());
    case QMetaType::QString:
        return text(value.toString());
    case QMetaType::QVariantMap: {
        JsonPointer json;
        variantMapToV8JsonValue(value.toMap(), json.receive());
        return object(std::move(json));
    }
    case QMetaType::QVariantList:
        return toArray(value.toList());
    case QMetaType::QStringList:
        return toArray(value.toStringList());
    default:
        return {};
    }
}

QVariantMap KJSApiUtil::convertJSVariantToQVariantMap(const VARIANT* value)
{
    if (!value || value->type != VT_UNKNOWN)
        return {};
    // The queried pointer is a temporary that lives until the call has returned, so the object is
    // held while its members are read.
    return v8JsonValueToQVariantMap(kbase::xo_comptr<IUnknown>(value->object).query<IJSONValue>().get());
}

QVariantMap KJSApiUtil::v8JsonValueToQVariantMap(IJSONValue* object)
{
    // A null object leaves the keys empty, so the loop below never uses it and the result is an
    // empty map.
    std::vector<QString> keys;
    if (object)
        object->GetKeys(keys);
    QVariantMap map;
    for (const QString& key : keys) {
        KJSVariant value;
        object->GetValue(key, &value);
        map[key] = ConvertJSVariantToQVariant(&value);
    }
    return map;
}

void KJSApiUtil::variantMapToV8JsonValue(const QVariantMap& map, IJSONValue** object)
{
    // Without a place for the result, nothing is created.
    if (!object)
        return;
    KJSONValue::Create(object);
    for (auto item = map.begin(); item != map.end(); ++item)
        (*object)->SetValue(item.key(), ConvertQVariantToJSVariant(item.value()));
}

QString KJSApiUtil::convertQVariantMapToJsonString(const QVariantMap& map)
{
    return JsonHelper::convertQJsonToString(QJsonObject::fromVariantMap(map));
}

QString KJSApiUtil::convertQJsonObjectToJsonString(const QJsonObject& object)
{
    return JsonHelper::convertQJsonToString(object);
}

KJSVariant KJSApiUtil::listToVariant(const KJSVariantList& list)
{
    KJSVariant array;
    listToSafeArray(list, array);
    return array;
}

// Unpacks the array in which a page passes its arguments. An empty list alone doesn't mean
// failure, because an array without elements gives one, too. Only a failure sets the error.
KJSVariantList KJSApiUtil::getArgList(const KJSVariant& array, KJSVariant& error)
{
    if (array.type & VT_BYREF)
        return getArgList(followReference(array), error);
    KJSVariantList list;
    // The type must match exactly, so arrays with elements of another kind and VT_SAFEARRAY are
    // refused.
    if (array.type != (VT_ARRAY | VT_VARIANT))
        fail(error, "not an array");
    else if (!array.array)
        fail(error, "empty array");
    else
        flattenSafeArray(array.array, list);
    return list;
}

bool KJSApiUtil::argsNumCheck(const JSApiArguments& arguments, KJSVariant& error, unsigned count)
{
    // The count must be exact; extra arguments fail as well as missing ones.
    return arguments.count == count || fail(error, "wrong number of arguments");
}

bool KJSApiUtil::isJsonArgs(const JSApiArguments& arguments, KJSVariant& error)
{
    if (arguments.count == 0)
        return fail(error, "empty param");
    // Only the first argument is examined. The others may have any kind.
    const kbase::xo_comptr<IUnknown> object(arguments.values[0].toUnknown());
    return object.query<IJSONValue>() || fail(error, "empty json obj");
}

bool KJSApiUtil::reqJsonArgsCheck(const kbase::xo_comptr<IJSONValue>& object,
                                  std::initializer_list<QString> keys)
{
    // Tests only that the keys are present, not what their values are. With no keys to look for,
    // any object that isn't null passes.
    return object &&
           std::all_of(keys.begin(), keys.end(), [&](const QString& key) { return object->HasKey(key); });
}

void KJSApiUtil::setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const QString& result)
{
    setRetVal(out, code, error, text(result));
}

void KJSApiUtil::setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const KJSVariant& result)
{
    // The other overloads wrap their result in a KJSVariant and end here, so the shape of an
    // answer is decided in one place.
    out = object(answer(code, error, result));
}

void KJSApiUtil::setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, IJSONValue* result)
{
    setRetVal(out, code, error, object(result));
}

void KJSApiUtil::setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, bool result)
{
    setRetVal(out, code, error, jsValue(VT_BOOL, &VARIANT::boolean, VARIANT_BOOL(result)));
}

// Builds a flat object whose values are all strings, without the keys of an answer.
void KJSApiUtil::genRetJson(std::initializer_list<std::pair<QString, QString>> items, IJSONValue** object)
{
    if (!object)
        return;
    KJSONValue::Create(object);
    for (const auto& [key, value] : items)
        (*object)->SetString(key, value);
}

KJSVariantList KJSApiUtil::formatKJSVariantList(const KJSVariantList& list, VARIANT_BOOL code,
                                                const QString& error)
{
    // The list goes one level deeper than in the other answers. Two values a and b give a single
    // argument with result = {data: [a, b]}, next to code and errormsg.
    JsonPointer result = newJson();
    result->SetValue("data", listToVariant(list));
    return {object(answer(code, error, object(std::move(result))))};
}

KJSVariantList KJSApiUtil::getAsynRetValList(VARIANT_BOOL code, const QString& error, const QString& result)
{
    // The page gets one string with JSON text, not an object, and code is true or false in it.
    return {text(
        JsonHelper::convertQJsonToString({{Code, code != VARIANT_FALSE}, {Error, error}, {Result, result}}))};
}

KJSVariantList KJSApiUtil::getAsynRetValList(VARIANT_BOOL code, const QString& error,
                                             const QVariantMap& result)
{
    // The same keys as in the overload for strings, but the page gets an object. The converter
    // turns the inner map into a nested object.
    return {ConvertQVariantToJSVariant(
        QVariantMap{{Code, code != VARIANT_FALSE}, {Error, error}, {Result, result}})};
}

// Returns an absolute path, or an empty string with the error set. A path that is already absolute
// is returned as it is, without cleaning. If HOME is /data, "../%HOME%/a\b" loses its leading
// "../", becomes "%HOME%/a/b" and then "/data/a/b". "../a" becomes "a", which is still relative
// and is refused.
QString KJSApiUtil::handleCustomePath(const QString& path, KJSVariant& error)
{
    if (!QDir::isRelativePath(path))
        return path;
    static const QRegularExpression parents("^(\\.\\./)+");
    // Cleaning comes before the variable is replaced, so "%HOME%/../x" shrinks to "x" and is
    // refused.
    QString absolute = QDir::cleanPath(QString(path).remove(parents).replace('\\', '/'));
    // Without the variable, the rest of the path would be relative to the root.
    static const QRegularExpression variable("^%([^%]+)%");
    const QRegularExpressionMatch match = variable.match(absolute);
    const QString folder = match.hasMatch() ? qEnvironmentVariable(match.captured(1).toUtf8()) : QString();
    // The match includes both percent signs, so they disappear with the name. An unset or empty
    // variable leaves the path relative, and the check below refuses it.
    if (!folder.isEmpty())
        absolute.replace(0, match.capturedLength(), folder);
    if (!QDir::isRelativePath(absolute))
        return absolute;
    fail(error, "relative path not allowed");
    return {};
}

QString KJSApiUtil::getBrowsersGroupNameByBrowserId(int browserId)
{
    IJSApiBrowsersGroup* group = corvane::browsersGroupOf(browserId);
    // A missing browser, a browser without a group and a group with an empty name can't be told
    // apart by the result.
    return group ? group->GetName() : QString();
}
