#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSONValue.h"

#include <QVariantMap>

#include <initializer_list>

// What native functions that pages call have in common: they check their arguments, turn values into Qt's and
// back, and build the object that the page gets: "code" says whether it worked, then come "errormsg" and
// "result". A failed check leaves its reason in the error.
class CORVANE_EXPORT KJSApiUtil
{
public:
    // What has no counterpart becomes an invalid variant, or an empty value.
    static QVariant ConvertJSVariantToQVariant(const VARIANT* value);
    static KJSVariant ConvertQVariantToJSVariant(const QVariant& value);
    // Empty for everything but an object of a page.
    static QVariantMap convertJSVariantToQVariantMap(const VARIANT* value);
    static QVariantMap v8JsonValueToQVariantMap(IJSONValue* object);
    // The caller owns the new object.
    static void variantMapToV8JsonValue(const QVariantMap& map, IJSONValue** object);
    static QString convertQVariantMapToJsonString(const QVariantMap& map);
    static QString convertQJsonObjectToJsonString(const QJsonObject& object);

    static KJSVariant listToVariant(const KJSVariantList& list);
    static KJSVariantList getArgList(const KJSVariant& array, KJSVariant& error);
    static bool argsNumCheck(const JSApiArguments& arguments, KJSVariant& error, unsigned count);
    // Whether the first argument is an object of values.
    static bool isJsonArgs(const JSApiArguments& arguments, KJSVariant& error);
    static bool reqJsonArgsCheck(const kbase::xo_comptr<IJSONValue>& object,
                                 std::initializer_list<QString> keys);

    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const QString& result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const KJSVariant& result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, IJSONValue* result);
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, bool result);
    // It would be taken for a truth.
    static void setRetVal(KJSVariant& out, VARIANT_BOOL code, const QString& error, const char*) = delete;
    static void genRetJson(std::initializer_list<std::pair<QString, QString>> items, IJSONValue** object);

    // The arguments of a page's callback: one object; the list is its result's "data".
    static KJSVariantList formatKJSVariantList(const KJSVariantList& list, VARIANT_BOOL code,
                                               const QString& error);
    // Here a text comes back in the text of a JSON object, but a map in an object.
    static KJSVariantList getAsynRetValList(VARIANT_BOOL code, const QString& error, const QString& result);
    static KJSVariantList getAsynRetValList(VARIANT_BOOL code, const QString& error,
                                            const QVariantMap& result);

    // The absolute path that a page means. It may begin with an environment variable: "%HOME%/file".
    static QString handleCustomePath(const QString& path, KJSVariant& error);
    // Empty when there is no such browser.
    static QString getBrowsersGroupNameByBrowserId(int browserId);
};
