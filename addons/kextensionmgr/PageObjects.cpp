/*
 * Makes native objects for pages: one computes SHA-256 digests, the other lists the installed font
 * families. Each create function describes its script functions in a static Class and lets give()
 * wrap a new object in the result.
 */
#include "PageObjects.h"

#include "ScriptFunctions.h"

#include "web/engine/KJSVariant.h"

#include <QCryptographicHash>
#include <QFontDatabase>

namespace {

HRESULT give(const ScriptFunctions::Class& type, KJSVariant& result)
{
    result.Clear();
    // detach() hands the reference to the result, which must release it.
    result.object = kbase::create<ScriptFunctions>(type).detach();
    result.type = VT_UNKNOWN;
    return S_OK;
}

void setText(KJSVariant& value, const QString& text)
{
    value.setString(reinterpret_cast<const char16_t*>(text.utf16()), unsigned(text.size()));
}

void sha256(const KJSVariant* arguments, KJSVariant& result)
{
    // The digest is of the text's UTF-8 bytes. The argument needs no check here, because functions
    // get arguments that match their declared types.
    const QByteArray text = fromBSTR(arguments[0].string).toUtf8();
    setText(result, QCryptographicHash::hash(text, QCryptographicHash::Sha256).toHex());
}

void families(const KJSVariant*, KJSVariant& result)
{
    KJSVariantList list;
    for (const QString& family : QFontDatabase().families())
        setText(list.emplace_back(), family);
    listToSafeArray(list, result);
}

} // namespace

HRESULT createDigest(KJSVariant& result, void*)
{
    // Static, because each object keeps a reference to its class.
    static const ScriptFunctions::Class type({{"Sha256", {VT_BSTR}, sha256}});
    return give(type, result);
}

HRESULT createFonts(KJSVariant& result, void*)
{
    static const ScriptFunctions::Class type({{"Families", {}, families}});
    return give(type, result);
}
