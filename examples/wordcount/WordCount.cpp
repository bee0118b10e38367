/*
 * Gives pages an object that counts words and keeps a running total. GetNativeIntf returns the
 * factory, whose CreateObject makes a WordCount; DefineType then registers the names that pages
 * use, each bound to a member function through the call template. The methods read their arguments
 * as variants, change the count or the shortest length, and write their answer into the result.
 * Arguments that are missing or can't be converted give E_INVALIDARG and leave the object
 * unchanged.
 */
#include "web/bridge/nativex/IVEKJSObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSExtentionObject.h"

#include <QCoreApplication>
#include <QRegularExpression>

namespace {

// Identifies WordCount objects among other native objects. No other type may return the same key,
// because addAll casts on the strength of it.
constexpr qint64 TypeKey = 0x1D6E0F7B52C94A83;

// An object with which pages count the words of texts.
class WordCount final : public IVEKJSObject
{
public:
    void DefineType(IVEKJSObjectType& type) override;
    qint64 GetTypeKey() override { return TypeKey; }
    // Objects delete themselves, so they must be created with new, as CreateObject and copy do.
    void Release() override { delete this; }

private:
    using Type = IVEKJSObjectType;

    HRESULT add(const IJSArgumentList& arguments, KJSVariant* result)
    {
        const KJSVariant* const argument = arguments.GetArgument(0);
        KJSVariant text;
        if (!argument || text.ChangeType(VT_BSTR, argument) != S_OK)
            return E_INVALIDARG;
        // The apostrophes and the hyphen keep "don't" and "well-known" single words. The Unicode
        // option lets \w match letters beyond ASCII.
        static const QRegularExpression word("[\\w'’-]+", QRegularExpression::UseUnicodePropertiesOption);
        auto found = word.globalMatch(fromBSTR(text.string));
        // The comparison adds 1 or 0. With a shortest length of 4, "the quick fox" adds 1.
        while (found.hasNext())
            m_count += found.next().capturedLength() >= m_shortest;
        return count(arguments, result);
    }
    HRESULT addAll(const IJSArgumentList& arguments, KJSVariant* result)
    {
        const KJSVariant* const argument = arguments.GetArgument(0);
        const auto other =
            argument && argument->type == VT_BYREF ? static_cast<IVEKJSObject*>(argument->pointer) : nullptr;
        // The key must be compared before the cast below, since the argument can be a native
        // object of another type.
        if (!other || other->GetTypeKey() != TypeKey)
            return E_INVALIDARG;
        // Adds the other total as it stands, even if it was counted with another shortest length.
        // An object given to itself doubles its count.
        m_count += static_cast<WordCount*>(other)->m_count;
        return count(arguments, result);
    }
    HRESULT copy(const IJSArgumentList&, KJSVariant* result)
    {
        result->type = VT_VOID;
        // The copy takes over both the count and the shortest length, and changes independently
        // afterwards. The cast matters because the pointer is stored without its type and addAll
        // reads such pointers as IVEKJSObject.
        result->pointer = static_cast<IVEKJSObject*>(new WordCount(*this));
        return S_OK;
    }
    HRESULT count(const IJSArgumentList&, KJSVariant* result) { return setNumber(m_count, result); }
    HRESULT shortest(const IJSArgumentList&, KJSVariant* result) { return setNumber(m_shortest, result); }
    HRESULT setShortest(const IJSArgumentList& arguments, KJSVariant*)
    {
        const KJSVariant* const argument = arguments.GetArgument(0);
        KJSVariant number;
        if (!argument || number.ChangeType(VT_I4, argument) != S_OK)
            return E_INVALIDARG;
        // Applies to later calls of add; words that are already counted stay counted.
        m_shortest = number.int32;
        return S_OK;
    }
    HRESULT process(const IJSArgumentList&, KJSVariant* result)
    {
        return setNumber(qint32(QCoreApplication::applicationPid()), result);
    }

    static HRESULT setNumber(qint32 number, KJSVariant* result)
    {
        *result = jsValue(VT_I4, &VARIANT::int32, number);
        return S_OK;
    }

    // Taking the member function as a template argument makes a separate static function for each
    // member, which can be registered as a plain function pointer. The object must be a WordCount,
    // as the cast isn't checked.
    template<HRESULT (WordCount::*function)(const IJSArgumentList&, KJSVariant*)>
    static HRESULT call(IVEKJSObject* object, Type::Kind, void*, const IJSArgumentList& arguments,
                        KJSVariant* result)
    {
        return (static_cast<WordCount*>(object)->*function)(arguments, result);
    }

    qint32 m_count = 0;
    qint32 m_shortest = 1; // the length from which words are counted
};

void WordCount::DefineType(IVEKJSObjectType& type)
{
    const VEKJSParameter text = {VT_BSTR}, object = {VT_UNKNOWN}, number = {VT_I4};
    type.RegisterMember(u"add", Type::Method, VT_I4, call<&WordCount::add>, nullptr, 1, &text);
    type.RegisterMember(u"addAll", Type::Method, VT_I4, call<&WordCount::addAll>, nullptr, 1, &object);
    type.RegisterMember(u"copy", Type::Method, VT_UNKNOWN, call<&WordCount::copy>);
    type.RegisterMember(u"count", Type::Getter, VT_I4, call<&WordCount::count>);
    type.RegisterMember(u"shortest", Type::Getter, VT_I4, call<&WordCount::shortest>);
    type.RegisterMember(u"shortest", Type::Setter, VT_I4, call<&WordCount::setShortest>, nullptr, 1, &number);
    // Returns the ID of the process in which the library runs.
    type.RegisterMember(u"process", Type::Getter, VT_I4, call<&WordCount::process>);
}

class Root final : public INativeIntf
{
public:
    IVEKJSObject* CreateObject() override { return new WordCount; }
};

} // namespace

extern "C" Q_DECL_EXPORT INativeIntf* GetNativeIntf()
{
    // Each call returns this same object, which callers must not delete.
    static Root root;
    return &root;
}
