#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSExtentionObject.h"

// Represents a JavaScript object to which another process has sent a reference. If it is sent back, the
// other process gets its own reference.
class CORVANE_EXPORT KJSObjectWarp : public Jarvex_RefCountWarp<IJSObjectWarp>
{
public:
    KJSObjectWarp(quint64 identifier, quint32 kind, qint64 value);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint64 GetValue() override { return m_value; }
    quint32 GetKind() override { return m_kind; }
    quint64 GetIdentifier() override { return m_identifier; }

private:
    const quint32 m_kind;
    const quint64 m_identifier;
    const qint64 m_value;
};
