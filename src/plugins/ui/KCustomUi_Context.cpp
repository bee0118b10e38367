#include "platform/kbase/xo_comptr.h"
#include "plugins/ui/KCustomUi.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/IJSONValue.h"

bool KCustomUi_Context::boolAttribute(IJSONValue* value, const QString& name, bool& result)
{
    if (!value || !value->HasKey(name))
        return false;
    result = value->GetBool(name, false);
    return true;
}

bool KCustomUi_Context::intAttribute(IJSONValue* value, const QString& name, int& result)
{
    if (!value || !value->HasKey(name))
        return false;
    result = value->GetInt(name, 0);
    return true;
}

bool KCustomUi_Context::stringAttribute(IJSONValue* value, const QString& name, QString& result)
{
    if (!value || !value->HasKey(name))
        return false;
    const QString text = value->GetString(name, QString());
    if (text.isNull())
        return false;
    result = text;
    return true;
}

bool KCustomUi_Context::funcAttribute(IJSONValue* value, const QString& name, IJSObjectWarp** result)
{
    if (!result)
        return false;
    *result = nullptr;
    VARIANT member;
    if (!value || !value->HasKey(name) || value->GetVariant(name, &member) != S_OK)
        return false;
    if (member.type == VT_UNKNOWN)
        *result = kbase::xo_comptr<IUnknown>(member.object).query<IJSObjectWarp>().detach();
    VariantClear(&member);
    return *result;
}

bool KCustomUi_Context::imageAttribute(IJSONValue* value, const QString& name, QStringList& result)
{
    if (!value || !value->HasKey(name))
        return false;
    IJSONValue* inner = nullptr;
    if (value->GetJSONValue(name, &inner) != S_OK || !inner) {
        QString image;
        if (!stringAttribute(value, name, image))
            return false;
        result = QStringList(image);
        return true;
    }
    result.clear();
    for (const char* const size : {"x1616", "x2424"}) {
        QString image;
        if (stringAttribute(inner, size, image))
            result << image;
    }
    inner->Release();
    return true;
}

bool KCustomUi_Context::intAttribute(const QJsonObject& object, const QString& name, int& result)
{
    const QJsonValue value = object[name];
    if (value.isDouble()) {
        result = value.toInt();
        return true;
    }
    bool isNumber = false;
    const int number = value.toString().toInt(&isNumber);
    if (isNumber)
        result = number;
    return isNumber;
}

bool KCustomUi_Context::stringAttribute(const QJsonObject& object, const QString& name, QString& result)
{
    const QJsonValue value = object[name];
    if (value.isString())
        result = value.toString();
    return value.isString();
}
