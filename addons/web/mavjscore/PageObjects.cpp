/*
 * Lets a page's scripts use native objects through text messages. begin() gives scripts the
 * namespaces with a number each, and get(), set() and invoke() then all go through use(), which
 * finds the object and member, converts the arguments, asks for permission, makes the native call
 * and turns the result into text. The first character of an answer tells its kind: "e" is an
 * error, "v" a plain value and "o" a value that contains native objects. Such objects get numbers
 * in m_objects on their way out and stay there until release() or the next begin().
 */
#include "PageObjects.h"

#include "Browser.h"
#include "Core.h"

#include "platform/kbase/SAFEARRAY.h"
#include "web/engine/KJSONValue.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>

#include <cmath>

namespace {

// The members with an object's or a function's number in the data that scripts exchange with native code.
const QString NumberKey = QStringLiteral("$native");
const QString FunctionKey = QStringLiteral("$function");

QString toText(const QJsonValue& value)
{
    // A JSON document can't be a single value.
    const QString list = QString::fromUtf8(QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact));
    // Removes the brackets of the list: the string a becomes ["a"], five characters, of which the
    // middle three, "a" with its quotes, are returned.
    return list.mid(1, list.size() - 2);
}

} // namespace

// The state of one call, shared by the steps of use(). `object` is a copy, so its references keep
// the native object and the member list alive even if the entry in m_objects goes away during the
// call. `member` points into that list and relies on this copy.
struct PageObjects::Use
{
    // Kept beside the copy so that isAllowed() can check whether scripts still have the object.
    int objectNumber;
    Object object;
    const MemberList::Member& member;
    KJSVariantList arguments;
    QueryAuthInfo question;
    KJSVariant result;
    KJSVariant error;
};

PageObjects::PageObjects(Core& core, Browser& browser)
    : m_core(core)
    , m_browser(browser)
{}

PageObjects::~PageObjects() = default;

// Native code sees each call as one from the main frame.
JSContextEnv PageObjects::caller() const
{
    JSContextEnv caller;
    caller.browserId = m_browser.GetIdentifier();
    caller.frameId = m_browser.GetMainFrame()->GetIdentifier();
    return caller;
}

// Returns a list of pairs of name and description, such as
// ["a",{"members":...,"number":1,"type":-1}]. m_lastNumber isn't reset: if the last page got as
// far as 12, the first namespace here is 13, so a late message with an old number can't reach an
// object of the new page.
QString PageObjects::begin(double documentId)
{
    m_functions = std::make_unique<PageFunctions>(m_browser, documentId);
    m_objects.clear();
    m_classes.clear();
    QJsonArray all;
    int type = 0;
    for (const auto& [name, providers] : m_core.namespaces()) {
        Object object = {nullptr, std::make_shared<MemberList>(), name};
        for (IJSNamespaceProvider* provider : providers) {
            // Several providers can share a namespace. The provider is set before it describes its
            // members, because a call to a namespace goes to the provider of the member.
            object.members->setProvider(provider);
            provider->Describe(caller(), object.members.get());
        }
        // The types of namespaces are negative. Those of other objects begin with 1.
        all.append(QJsonArray{name, add(object, --type)});
    }
    return toText(all);
}

QJsonObject PageObjects::add(const Object& object, int type)
{
    const int number = ++m_lastNumber;
    m_objects[number] = object;
    QJsonObject json = {{"number", number}, {"type", type}};
    // Members are sent once for each type and page. If two objects of type 5 are added, the first
    // description has "members" and the second has just its number and type, so scripts must
    // remember the members by type.
    if (m_classes.emplace(type, object.members).second)
        json["members"] = object.members->toJson();
    return json;
}

QString PageObjects::get(const QJsonArray& call)
{
    return use(call, [this](Use& use) {
        return use.object.native ? use.object.native->GetProperty(caller(), use.member.id, &use.result)
                                 : use.member.provider->GetProperty(caller(), use.member.id, &use.result);
    });
}

QString PageObjects::set(const QJsonArray& call)
{
    return use(call, [this](Use& use) {
        if (use.member.kind != IJSPropertyList::Property || use.arguments.empty())
            return E_INVALIDARG;
        const KJSVariant& value = use.arguments.front();
        return use.object.native ? use.object.native->PutProperty(caller(), use.member.id, value)
                                 : use.member.provider->PutProperty(caller(), use.member.id, value);
    });
}

QString PageObjects::invoke(const QJsonArray& call)
{
    return use(call, [this](Use& use) {
        if (use.member.kind != IJSPropertyList::Method)
            return E_INVALIDARG;
        const JSApiArguments arguments = {use.arguments.size(), use.arguments.data()};
        return use.object.native
                   ? use.object.native->Invoke(caller(), use.member.id, arguments, &use.result, &use.error)
                   : use.member.provider->Invoke(caller(), use.member.id, arguments, &use.result, &use.error);
    });
}

// Uses a member of an object. function can close the browser or load another page, so everything that is
// needed is held until it returns.
QString PageObjects::use(const QJsonArray& call, const std::function<HRESULT(Use&)>& function)
{
    // Numbers begin with 1, so a missing object number, read as 0, finds nothing. A missing member
    // index is read as -1 because 0 could be a real index.
    const auto object = m_objects.find(call[0].toInt());
    const MemberList::Member* member =
        object == m_objects.end() ? nullptr : object->second.members->member(call[1].toInt(-1));
    if (!member)
        return "eThere is no such object any more";
    const kbase::xo_comptr<Browser> browser(&m_browser);

    Use use = {object->first, object->second, *member, {}, {}, {}, {}};
    static_cast<JSContextEnv&>(use.question) = caller();
    use.question.scopes = member->scopes;
    // An object "a.b" with the member "c" gives "a.b.c". This is the name that the authorizer and
    // error messages get, and an object that the call returns takes it as its own name.
    use.question.apiName = use.object.name + '.' + member->name;
    for (const QJsonValue& value : call[2].toArray()) {
        use.arguments.push_back(fromJson(value, use.question.apiName));
        KJSVariant& argument = use.arguments.back();
        const VARTYPE type = member->typeOf(use.arguments.size() - 1);
        // An argument that can't be converted is passed unchanged, and the native function reports the error.
        if (type != VT_VARIANT && type != argument.type && argument.type != VT_NULL)
            argument.ChangeType(type);
    }
    if (!isAllowed(use))
        return "eThis page may not use " + use.question.apiName;

    const HRESULT result = function(use);
    // An error value from the native function comes before the HRESULT, because it has a message
    // for the script, and it counts even if the HRESULT reports success.
    if (use.error.type != VT_EMPTY)
        return 'e' + fromBSTR(use.error.toBSTR());
    if (result < 0)
        return 'e' + use.question.apiName + " failed";
    // Reached after successful calls only, so the authorizer isn't told of refused or failed ones.
    tellAuthorizer(use);
    // No result gives a null string without a prefix, unlike a null result, which gives "vnull".
    if (use.result.type == VT_EMPTY)
        return {};
    bool hasObjects = false;
    // toJson() sets hasObjects, so it must run before the prefix is chosen. The number 3 gives
    // "v3", and a native object gives "o" and its description under "$native".
    const QString text = toText(toJson(use.result, use.question.apiName, hasObjects));
    return (hasObjects ? 'o' : 'v') + text;
}

// Unknown numbers are ignored. m_classes keeps the members of the released objects' types, as
// scripts aren't sent them again.
void PageObjects::release(const QJsonArray& numbers)
{
    for (const QJsonValue& number : numbers)
        m_objects.erase(number.toInt());
}

// Returns the authorizer for the call. Calls that need no right are only passed to a plug-in's own
// authorizer, for its statistics.
IKJSApiAuthorizer* PageObjects::authorizerOf(const Use& use) const
{
    if (use.question.scopes != JSScope_Void)
        return m_core.authorizerFor(m_browser, use.question.apiName);
    IJSApiBrowsersGroup* const group = m_browser.GetBrowsersGroup();
    const QString plugin = group ? group->GetName() : QString();
    return plugin.isEmpty() ? nullptr : m_core.GetAuthorizer(plugin);
}

bool PageObjects::isAllowed(const Use& use) const
{
    // A call that needs no right passes without a question unless the plug-in has an authorizer.
    if (use.question.scopes == JSScope_Void && !authorizerOf(use))
        return true;
    // The authorizer can ask the user. In the meantime, the object and the page can be deleted.
    return m_core.IsAuthorized(use.question) && m_objects.count(use.objectNumber) > 0;
}

void PageObjects::tellAuthorizer(const Use& use) const
{
    if (IKJSApiAuthorizer* const authorizer = authorizerOf(use))
        authorizer->OnCollectInfo(use.question, use.arguments, use.result);
}

// Returns false if the function isn't one that this page still has. That check also guarantees
// that origin() below isn't null. Objects among the arguments are named after the place where the
// page passed the function.
bool PageObjects::callFunction(const KJSVariant& function, const KJSVariantList& arguments)
{
    if (!hasFunction(function))
        return false;
    QJsonArray json;
    bool hasObjects = false;
    for (const KJSVariant& argument : arguments)
        json.append(toJson(argument, *m_functions->origin(function), hasObjects));
    m_functions->call(function, (hasObjects ? 'o' : 'v') + toText(json));
    return true;
}

KJSVariant PageObjects::fromJson(const QJsonValue& value, const QString& name) const
{
    KJSVariant variant;
    switch (value.type()) {
    case QJsonValue::Null:
        variant.type = VT_NULL;
        break;
    case QJsonValue::Bool:
        variant.setBool(value.toBool() ? VARIANT_TRUE : VARIANT_FALSE);
        break;
    case QJsonValue::Double: {
        const double number = value.toDouble();
        variant.setDouble(number);
        // Whole numbers up to 2147483647 in size become integers: 3 does, while 2.5 and 3000000000
        // stay doubles.
        if (number == std::floor(number) && std::abs(number) <= std::numeric_limits<qint32>::max()) {
            variant.type = VT_I4;
            variant.int64 = qint64(number);
        }
        break;
    }
    case QJsonValue::String:
        variant.setString(value.toString());
        break;
    case QJsonValue::Array: {
        KJSVariantList list;
        for (const QJsonValue& element : value.toArray())
            list.push_back(fromJson(element, name));
        listToSafeArray(list, variant);
        break;
    }
    case QJsonValue::Object: {
        const QJsonObject object = value.toObject();
        // Without a current page there is nobody to call the function, so the value stays empty.
        if (object.contains(FunctionKey))
            return m_functions ? m_functions->get(object[FunctionKey].toInt(), name) : KJSVariant();
        IUnknown* content = nullptr;
        // A number that was released, or that belongs to a namespace, has no native object and
        // becomes null. The pointer from m_objects is borrowed, so it needs AddRef() before the
        // variant takes it over; the one from Create() is handed over as it is.
        if (object.contains(NumberKey)) {
            const auto known = m_objects.find(object[NumberKey].toInt());
            content = known == m_objects.end() ? nullptr : known->second.native.get();
            if (content)
                content->AddRef();
        } else {
            IJSONValue* json = nullptr;
            KJSONValue::Create(&json);
            for (auto item = object.begin(); item != object.end(); ++item)
                json->SetValue(item.key(), fromJson(item.value(), name));
            content = json;
        }
        variant.type = content ? VT_UNKNOWN : VT_NULL;
        variant.object = content;
        break;
    }
    case QJsonValue::Undefined:
        break;
    }
    return variant;
}

QJsonValue PageObjects::toJson(const KJSVariant& value, const QString& name, bool& hasObjects)
{
    // ChangeType() converts in place, and `value` must stay as it is.
    KJSVariant copy(value);
    switch (value.type) {
    case VT_EMPTY:
    case VT_NULL:
        return {};
    case VT_BOOL:
        return value.boolean != VARIANT_FALSE;
    case VT_BSTR:
        return fromBSTR(value.string);
    case VT_DATE:
        return fromVariantDate(value.float64).toString(Qt::ISODateWithMs);
    case VT_UNKNOWN:
    case VT_DISPATCH:
        return describe(value.object, name, hasObjects);
    case VT_SAFEARRAY:
    case VT_ARRAY | VT_VARIANT: {
        KJSVariantList list;
        flattenSafeArray(value.array, list);
        QJsonArray json;
        for (const KJSVariant& element : list)
            json.append(toJson(element, name, hasObjects));
        return json;
    }
    default:
        // Other types, such as the integers, become doubles, and what can't be converted becomes
        // null.
        return copy.ChangeType(VT_R8) == S_OK ? QJsonValue(copy.float64) : QJsonValue();
    }
}

// A JSON object is copied key by key, so the script gets its contents and no number. Another
// native object is sent by number, and one that offers neither interface becomes null.
QJsonValue PageObjects::describe(IUnknown* unknown, const QString& name, bool& hasObjects)
{
    const kbase::xo_comptr<IUnknown> object(unknown);
    if (const auto json = object.query<IJSONValue>()) {
        std::vector<QString> keys;
        json->GetKeys(keys);
        QJsonObject result;
        for (const QString& key : keys) {
            KJSVariant value;
            json->GetValue(key, &value);
            result[key] = toJson(value, name, hasObjects);
        }
        return result;
    }
    const auto native = object.query<IJSExtentionObject>();
    if (!native)
        return {};
    hasObjects = true;
    const int type = native->GetClassId();
    const auto known = m_classes.find(type);
    Object added = {native, known == m_classes.end() ? std::make_shared<MemberList>() : known->second, name};
    // If the object can't describe its members now, the class mustn't be stored without them.
    if (known == m_classes.end() && native->GetMembers(caller(), added.members.get()) < 0)
        return {};
    // An object gets a new number each time it is sent. If it goes out as 8 and again as 9, it is
    // held until both are released.
    return QJsonObject{{NumberKey, add(added, type)}};
}
