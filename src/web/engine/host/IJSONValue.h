#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

class IJSONValueBase : public IUnknown
{
public:
    static constexpr GUID iid{"75C124DE-6967-11EE-B1AE-AF8368917F33"};

    virtual quint32 GetCount() = 0;
    // Copies the first `count` keys, in their order, and their values.
    virtual HRESULT GetItems(int count, KJSVariant* keys, KJSVariant* values) = 0;
};

// The values of a JavaScript object by name. Functions for one type return defaultValue if there is no such
// value.
class IJSONValue : public IJSONValueBase
{
public:
    static constexpr GUID iid{"4770436A-5E29-4909-8F38-D8DB0BBB950E"};

    virtual HRESULT Clear() = 0;
    virtual HRESULT GetKeys(std::vector<QString>& keys) = 0;
    virtual bool HasKey(const QString& key) = 0;
    virtual HRESULT GetVariant(const QString& key, VARIANT* value) = 0;
    virtual HRESULT SetVariant(const QString& key, const VARIANT& value) = 0;
    virtual HRESULT GetValue(const QString& key, KJSVariant* value) = 0;
    virtual HRESULT SetValue(const QString& key, const KJSVariant& value) = 0;
    virtual HRESULT SetBool(const QString& key, bool value) = 0;
    virtual HRESULT SetInt(const QString& key, int value) = 0;
    virtual HRESULT SetInt64(const QString& key, qint64 value) = 0;
    virtual HRESULT SetDouble(const QString& key, double value) = 0;
    virtual HRESULT SetString(const QString& key, const QString& value) = 0;
    virtual HRESULT PutValue(const QString& key, const KJSVariant& value) = 0;
    virtual bool GetBool(const QString& key, bool defaultValue) = 0;
    virtual int GetInt(const QString& key, int defaultValue) = 0;
    virtual qint64 GetInt64(const QString& key, qint64 defaultValue) = 0;
    virtual double GetDouble(const QString& key, double defaultValue) = 0;
    virtual QString GetString(const QString& key, const QString& defaultValue) = 0;
    virtual HRESULT GetJSONValue(const QString& key, IJSONValue** value) = 0;
};
