#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSExtentionObject.h"

// The base class of all native objects that pages can use. Create the objects with kbase::create.
class KJCExtentionObjBase : public IJSExtentionObject
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSExtentionObject>(this, identifier, object);
    }

    qint64 GetBindValue() override { return m_bindValue; }
    void SetBindValue(qint64 value) override { m_bindValue = value; }
    quint32 GetHostValue() override { return m_hostValue; }
    void SetHostValue(quint32 value) override { m_hostValue = value; }

private:
    qint64 m_bindValue = 0;
    quint32 m_hostValue = 0;
};
