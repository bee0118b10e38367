#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSONValue.h"

#include <map>

// The named values of a JavaScript object. Pages and native code pass these objects to each other. Values
// that are objects are IJSONValue objects, lists are arrays of variants. Functions that return a value return
// their default if there is none, and 0, false or an empty string if it can't be converted. Use from one
// thread at a time.
class CORVANE_EXPORT KJSONValue : public Jarvex_RefCountWarp<IJSONValue>
{
public:
    // Creates an object without values, which the caller must release.
    static void Create(IJSONValue** object);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    quint32 GetCount() override;
    HRESULT GetItems(int count, KJSVariant* keys, KJSVariant* values) override;
    HRESULT Clear() override;
    HRESULT GetKeys(std::vector<QString>& keys) override;
    bool HasKey(const QString& key) override;
    HRESULT GetVariant(const QString& key, VARIANT* value) override;
    HRESULT SetVariant(const QString& key, const VARIANT& value) override;
    HRESULT GetValue(const QString& key, KJSVariant* value) override;
    HRESULT SetValue(const QString& key, const KJSVariant& value) override;
    HRESULT SetBool(const QString& key, bool value) override;
    HRESULT SetInt(const QString& key, int value) override;
    HRESULT SetInt64(const QString& key, qint64 value) override;
    HRESULT SetDouble(const QString& key, double value) override;
    HRESULT SetString(const QString& key, const QString& value) override;
    HRESULT PutValue(const QString& key, const KJSVariant& value) override;
    bool GetBool(const QString& key, bool defaultValue) override;
    int GetInt(const QString& key, int defaultValue) override;
    qint64 GetInt64(const QString& key, qint64 defaultValue) override;
    double GetDouble(const QString& key, double defaultValue) override;
    QString GetString(const QString& key, const QString& defaultValue) override;
    HRESULT GetJSONValue(const QString& key, IJSONValue** value) override;

private:
    // Returns the value with this name, or null if there is none.
    const KJSVariant* find(const QString& key) const;
    template<typename Number>
    Number read(const QString& key, VARTYPE type, Number VARIANT::*payload, Number defaultValue) const;

    std::map<QString, KJSVariant> m_values;
};
