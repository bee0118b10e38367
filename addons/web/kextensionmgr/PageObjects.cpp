/*
 * Builds the native objects for pages, each from a table of functions with their parameter types.
 * The tables are static because an object only keeps a reference to its table, and because objects
 * of one kind share its class ID.
 */
#include "PageObjects.h"

#include "ScriptFunctions.h"

#include "web/engine/KJSVariant.h"

#include <QCryptographicHash>
#include <QFontDatabase>

namespace {

HRESULT give(const ScriptFunctions::Class& type, KJSVariant& result)
{
    // detach() hands the new object's reference over to the result.
    result = jsValue<IUnknown*>(VT_UNKNOWN, &VARIANT::object, kbase::create<ScriptFunctions>(type).detach());
    return S_OK;
}

void sha256(const KJSVariant* arguments, KJSVariant& result)
{
    // Invoke() has already checked that there is one string. Its UTF-8 bytes give 64 hexadecimal
    // digits.
    const QByteArray text = fromBSTR(arguments[0].string).toUtf8();
    result.setString(QCryptographicHash::hash(text, QCryptographicHash::Sha256).toHex());
}

void families(const KJSVariant*, KJSVariant& result)
{
    KJSVariantList list;
    for (const QString& family : QFontDatabase().families())
        list.emplace_back().setString(family);
    listToSafeArray(list, result);
}

} // namespace

HRESULT createDigest(KJSVariant& result, void*)
{
    static const ScriptFunctions::Class type({{"Sha256", {VT_BSTR}, sha256}});
    return give(type, result);
}

HRESULT createFonts(KJSVariant& result, void*)
{
    static const ScriptFunctions::Class type({{"Families", {}, families}});
    return give(type, result);
}
