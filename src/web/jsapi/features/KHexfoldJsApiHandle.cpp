#include "web/jsapi/features/KHexfoldJsApiHandle.h"

#include "runtime/JsonHelper.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/jsapi/features/KHexfoldJsEventObjPorxy.h"

namespace {

using JsonObject = kbase::xo_comptr<IJSONValue>;

struct ArgumentTexts
{
    unsigned count;
    const char* wrongCount;
    const char* noObject;
};

HRESULT fail(KJSVariant& error, const char* text)
{
    error.setString(text);
    return E_INVALIDARG;
}

HRESULT reply(KJSVariant& result, const QString& text)
{
    KJSApiUtil::setRetVal(result, VARIANT_TRUE, QString(), text);
    return S_OK;
}

// Returns the first argument, which must be an object. If it isn't, or if the number of arguments is wrong,
// sets error to the reason and returns null.
JsonObject firstObject(const JSApiArguments& arguments, const ArgumentTexts& texts, KJSVariant& error)
{
    if (arguments.count != texts.count) {
        fail(error, texts.wrongCount);
        return nullptr;
    }
    const auto object = kbase::xo_comptr<IUnknown>(arguments.values[0].toUnknown()).query<IJSONValue>();
    if (!object)
        fail(error, texts.noObject);
    return object;
}

// Returns the member as a number, or 0 if it isn't one.
qint64 number(const JsonObject& object, const char* name)
{
    KJSVariant value;
    const bool isNumber = object->GetValue(name, &value) == S_OK && value.ChangeType(VT_I8) == S_OK;
    return isNumber ? value.int64 : 0;
}

struct Group
{
    qint64 projectId = 0;
    qint64 groupId = 0;
};

// Reads the IDs of the project and the group. If one is missing, sets error to the reason and returns false.
bool readGroup(const JsonObject& object, Group& group, KJSVariant& error)
{
    if (!object->HasKey("projectID"))
        return fail(error, "the first param isn't projectID") == S_OK;
    group.projectId = number(object, "projectID");
    if (group.projectId <= 0)
        return fail(error, "projectID must be greater than 0") == S_OK;
    if (!object->HasKey("moduleGroupID"))
        return fail(error, "the second param isn't moduleGroupID") == S_OK;
    group.groupId = number(object, "moduleGroupID");
    return group.groupId > 0 || fail(error, "moduleGroupID must be greater than 0") == S_OK;
}

kzw::ProjectType projectType(const JsonObject& object)
{
    return kzw::ProjectType(object->GetInt("projectType", 0));
}

constexpr ArgumentTexts OneObject = {1, "accept only one argument", "the argument type isn't a json object"};

} // namespace

KHexfoldJsApiHandle& KHexfoldJsApiHandle::instance()
{
    static KHexfoldJsApiHandle handle;
    return handle;
}

QString KHexfoldJsApiHandle::moduleDataText(qint64 projectId, qint64 id)
{
    const KTessel* const tessel = KTessel::getInstance();
    if (!tessel)
        return {};
    const auto data = projectId < 1 ? tessel->getData(id) : tessel->getData(projectId, id);
    return data ? data->valuesToJsonString() : QString();
}

QString KHexfoldJsApiHandle::mostApplicableText(qint64 projectId, qint64 groupId)
{
    const KTessel* const tessel = KTessel::getInstance();
    return tessel ? JsonHelper::convertQJsonToString(tessel->getMostApplicableGroupConfig(projectId, groupId))
                  : QString();
}

HRESULT KHexfoldJsApiHandle::addWatch(const JSContextEnv& page, const JSApiArguments& arguments,
                                      KJSVariant& result, KJSVariant& error)
{
    if (!KTessel::getInstance())
        return E_FAIL;
    const JsonObject object = firstObject(arguments, {2, "arg must 2", "first arg must json object"}, error);
    if (!object)
        return E_INVALIDARG;
    const qint64 id = number(object, "childid");
    if (id <= 0)
        return fail(error, "childId must > 0");
    const bool hasProject = object->HasKey("projectid");
    const qint64 projectId = hasProject ? number(object, "projectid") : -1;
    KHexfoldJsEventObjPorxy::watchModule(page, arguments.values[1],
                                         hasProject ? projectId : KTessel::k_defalutProjectId, id);
    return reply(result, moduleDataText(projectId, id));
}

HRESULT KHexfoldJsApiHandle::getData(const JSContextEnv&, const JSApiArguments& arguments, KJSVariant& result,
                                     KJSVariant& error)
{
    const JsonObject object =
        firstObject(arguments, {1, "arg must 1 arg is json object", "arg must a json object"}, error);
    if (!object)
        return E_INVALIDARG;
    const qint64 id = number(object, "childid");
    return id > 0 ? reply(result, moduleDataText(number(object, "projectid"), id))
                  : fail(error, "childId must > 0");
}

HRESULT KHexfoldJsApiHandle::getMostApplicableDataUnderModuleGroup(const JSContextEnv&,
                                                                   const JSApiArguments& arguments,
                                                                   KJSVariant& result, KJSVariant& error)
{
    const JsonObject object =
        firstObject(arguments, {1, "accept only 1 argument", "the argument type isn't a json object"}, error);
    Group group;
    if (!object || !readGroup(object, group, error))
        return E_INVALIDARG;
    return reply(result, mostApplicableText(group.projectId, group.groupId));
}

HRESULT KHexfoldJsApiHandle::getHexfoldConfig(const JSContextEnv&, const JSApiArguments& arguments,
                                              KJSVariant& result, KJSVariant& error)
{
    const JsonObject object = firstObject(arguments, OneObject, error);
    if (!object)
        return E_INVALIDARG;
    const QString key = object->GetString("functionKey", QString());
    if (key.isEmpty())
        return fail(error, "the functionKey param is empty");
    const KTessel* const tessel = KTessel::getInstance();
    const QJsonObject configuration =
        tessel ? tessel->getHexfoldConfig(key, projectType(object)) : QJsonObject();
    KJSApiUtil::setRetVal(result, VARIANT_TRUE, QString(),
                          KJSApiUtil::ConvertQVariantToJSVariant(configuration.toVariantMap()));
    return S_OK;
}

HRESULT KHexfoldJsApiHandle::subscribeMostApplicableDataUnderModuleGroup(const JSContextEnv& page,
                                                                         const JSApiArguments& arguments,
                                                                         KJSVariant&, KJSVariant& error)
{
    if (!KTessel::getInstance())
        return E_FAIL;
    const JsonObject object =
        firstObject(arguments, {2, "only accept 2 args", "the first arg isn't a json object"}, error);
    Group group;
    if (!object || !readGroup(object, group, error))
        return E_INVALIDARG;
    KHexfoldJsEventObjPorxy::watchGroup(page, arguments.values[1], group.projectId, group.groupId);
    return S_OK;
}

HRESULT KHexfoldJsApiHandle::translateContext(const JSContextEnv&, const JSApiArguments& arguments,
                                              KJSVariant& result, KJSVariant& error)
{
    const JsonObject object = firstObject(arguments, OneObject, error);
    if (!object)
        return E_INVALIDARG;
    const QString placeholder = object->GetString("placeholder", QString());
    if (placeholder.isEmpty())
        return fail(error, "the param placeholder is empty");
    const KTessel* const tessel = KTessel::getInstance();
    const QString defaultText = object->GetString("defaultText", QString());
    return reply(result, tessel ? tessel->translateContext(placeholder, projectType(object), defaultText)
                                : QString());
}

HRESULT KHexfoldJsApiHandle::i18nFieldName(const JSContextEnv&, const JSApiArguments& arguments,
                                           KJSVariant& result, KJSVariant& error)
{
    if (!KTessel::getInstance())
        return fail(error, "the ktessel instance is nullptr");
    const JsonObject object = firstObject(arguments, OneObject, error);
    if (!object)
        return E_INVALIDARG;
    const QString name = object->GetString("fieldName", QString());
    return name.isEmpty() ? fail(error, "the fieldName key is empty")
                          : reply(result, KTessel::i18nFieldName(name));
}
