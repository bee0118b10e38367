#include "web/engine/KJSONValue.h"

void KJSONValue::Create(IJSONValue** object)
{
    if (object)
        *object = new KJSONValue;
}

HRESULT KJSONValue::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSONValue, IJSONValueBase>(this, identifier, object);
}

quint32 KJSONValue::GetCount()
{
    return quint32(m_values.size());
}

HRESULT KJSONValue::GetItems(int count, KJSVariant* keys, KJSVariant* values)
{
    for (auto item = m_values.begin(); item != m_values.end() && count > 0; ++item, --count) {
        (keys++)->setString(item->first);
        *values++ = item->second;
    }
    return S_OK;
}

HRESULT KJSONValue::Clear()
{
    m_values.clear();
    return S_OK;
}

HRESULT KJSONValue::GetKeys(std::vector<QString>& keys)
{
    for (const auto& item : m_values)
        keys.push_back(item.first);
    return S_OK;
}

bool KJSONValue::HasKey(const QString& key)
{
    return m_values.count(key);
}

HRESULT KJSONValue::GetVariant(const QString& key, VARIANT* value)
{
    KJSVariant copy;
    const HRESULT result = GetValue(key, &copy);
    const HRESULT detached = copy.Detach(value);
    return result < 0 ? result : detached;
}

HRESULT KJSONValue::SetVariant(const QString& key, const VARIANT& value)
{
    m_values[key] = value;
    return S_OK;
}

HRESULT KJSONValue::GetValue(const QString& key, KJSVariant* value)
{
    const auto item = m_values.find(key);
    if (item == m_values.end()) {
        value->Clear();
        return E_FAIL;
    }
    *value = item->second;
    return S_OK;
}

HRESULT KJSONValue::SetValue(const QString& key, const KJSVariant& value)
{
    m_values[key] = value;
    return S_OK;
}

HRESULT KJSONValue::SetBool(const QString& key, bool value)
{
    return SetValue(key, jsValue(VT_BOOL, &VARIANT::boolean, value ? VARIANT_TRUE : VARIANT_FALSE));
}

HRESULT KJSONValue::SetInt(const QString& key, int value)
{
    return SetValue(key, jsValue(VT_I4, &VARIANT::int32, value));
}

HRESULT KJSONValue::SetInt64(const QString& key, qint64 value)
{
    return SetValue(key, jsValue(VT_I8, &VARIANT::int64, value));
}

HRESULT KJSONValue::SetDouble(const QString& key, double value)
{
    return SetValue(key, jsValue(VT_R8, &VARIANT::float64, value));
}

HRESULT KJSONValue::SetString(const QString& key, const QString& value)
{
    KJSVariant text;
    text.setString(value);
    return SetValue(key, text);
}

HRESULT KJSONValue::PutValue(const QString& key, const KJSVariant& value)
{
    return SetValue(key, value);
}

const KJSVariant* KJSONValue::find(const QString& key) const
{
    const auto item = m_values.find(key);
    const bool hasValue =
        item != m_values.end() && item->second.type != VT_EMPTY && item->second.type != VT_NULL;
    return hasValue ? &item->second : nullptr;
}

template<typename Number>
Number KJSONValue::read(const QString& key, VARTYPE type, Number VARIANT::*payload, Number defaultValue) const
{
    const KJSVariant* stored = find(key);
    if (!stored)
        return defaultValue;
    KJSVariant value(*stored);
    return value.type == type || value.ChangeType(type) >= 0 ? value.*payload : Number();
}

bool KJSONValue::GetBool(const QString& key, bool defaultValue)
{
    return read(key, VT_BOOL, &VARIANT::boolean, defaultValue ? VARIANT_TRUE : VARIANT_FALSE);
}

int KJSONValue::GetInt(const QString& key, int defaultValue)
{
    return read(key, VT_I4, &VARIANT::int32, defaultValue);
}

qint64 KJSONValue::GetInt64(const QString& key, qint64 defaultValue)
{
    return read(key, VT_I8, &VARIANT::int64, defaultValue);
}

double KJSONValue::GetDouble(const QString& key, double defaultValue)
{
    return read(key, VT_R8, &VARIANT::float64, defaultValue);
}

QString KJSONValue::GetString(const QString& key, const QString& defaultValue)
{
    const KJSVariant* stored = find(key);
    if (!stored)
        return defaultValue;
    KJSVariant value(*stored);
    return fromBSTR(value.toBSTR());
}

HRESULT KJSONValue::GetJSONValue(const QString& key, IJSONValue** value)
{
    const KJSVariant* stored = value ? find(key) : nullptr;
    if (!stored)
        return E_FAIL;
    KJSVariant copy(*stored);
    IUnknown* object = copy.toUnknown();
    void* found = nullptr;
    if (!object || object->QueryInterface(IJSONValue::iid, &found) < 0)
        return E_FAIL;
    *value = static_cast<IJSONValue*>(found);
    return S_OK;
}
