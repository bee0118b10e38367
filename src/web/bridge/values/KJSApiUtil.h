#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSONValue.h"

#include <QVariantMap>

#include <initializer_list>

// Helpers for native functions that pages call. They check arguments, convert values to Qt types and back,
// and create the object that the page gets: "code" (whether the call succeeded), "errormsg" and "result". If
// a check fails, error is set to the reason.
class CORVANE_EXPORT KJSApiUtil
{
public:
    // Converts a page's value. A value without an equivalent becomes an invalid variant.
    static QVariant ConvertJSVariantToQVariant(const VARIANT* value);
    // Converts a value for pages. A value without an equivalent becomes an empty one.
    static KJSVariant ConvertQVariantToJSVariant(const QVariant& value);
    // Converts an object of a page. For any other value, returns an empty map.
    static QVariantMap convertJSVariantToQVariantMap(const VARIANT* value);
    static QVariantMap v8JsonValueToQVariantMap(IJSONValue* object);
    // Converts a map to an object for pages. The caller owns the new object.
    static void variantMapToV8JsonValue(const QVariantMap& map, IJSONValue** object);
    static QString convertQVariantMapToJsonString(const QVariantMap& map);
    static QString convertQJsonObjectToJsonString(const QJsonObject& object);

    static KJSVariant listToVariant(const KJSVariantList& list);
    static KJSVariantList getArgList(const KJSVariant& array, KJSVariant& error);
    static bool argsNumCheck(const JSApiArguments& arguments, KJSVariant& error, unsigned count);
    // Returns whether the first argument is a JSON object.
    static bool isJsonArgs(const JSApiArguments& arguments, KJSVariant& error);
    static bool reqJsonArgsCheck(const kbase::xo_comptr<IJSONValue>& object,
                                 std::initializer_list<QString> keys);

    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const QString& result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const KJSVariant& result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, IJSONValue* result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, bool result);
    // Deleted, because a string literal would be converted to bool.
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const char*) = delete;
    static void genRetJson(std::initializer_list<std::pair<QString, QString>> items, IJSONValue** object);

    // Returns the arguments for a page's callback: one object, whose "result" has the list as "data".
    static KJSVariantList formatKJSVariantList(const KJSVariantList& list, VARIANT_BOOL code,
                                               const QString& error);
    // Returns the arguments for a page's callback. `result` is returned inside the text of a JSON object.
    static KJSVariantList getAsynRetValList(VARIANT_BOOL code, const QString& error, const QString& result);
    // Returns the arguments for a page's callback. `result` is returned as an object.
    static KJSVariantList getAsynRetValList(VARIANT_BOOL code, const QString& error,
                                            const QVariantMap& result);

    // Returns the absolute path for a page's path, which can begin with an environment variable, as in
    // "%HOME%/file".
    static QString handleCustomePath(const QString& path, KJSVariant& error);
    // Returns the name of the browser's group, or an empty string if there is no such browser.
    static QString getBrowsersGroupNameByBrowserId(int browserId);
};
