#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSONValue.h"

#include <map>

// A JavaScript object's values by name, wherever native code and pages hand each other one. Values that are
// objects themselves hold another IJSONValue, lists hold arrays of variants. Used by one thread at a time.
class CORVANE_EXPORT KJSONValue : public Jarvex_RefCountWarp<IJSONValue>
{
public:
    // A new object without values, which the caller owns.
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
    // A value that can't be converted reads as 0, false or an empty text, not as the default.
    bool GetBool(const QString& key, bool defaultValue) override;
    int GetInt(const QString& key, int defaultValue) override;
    qint64 GetInt64(const QString& key, qint64 defaultValue) override;
    double GetDouble(const QString& key, double defaultValue) override;
    QString GetString(const QString& key, const QString& defaultValue) override;
    HRESULT GetJSONValue(const QString& key, IJSONValue** value) override;

private:
    // Null when there is nothing to read.
    const KJSVariant* find(const QString& key) const;
    template<typename Number>
    Number read(const QString& key, VARTYPE type, Number VARIANT::*payload, Number defaultValue) const;

    std::map<QString, KJSVariant> m_values;
};
