#include "web/bridge/nativex/KJSObjectWarp.h"

KJSObjectWarp::KJSObjectWarp(quint64 identifier, quint32 kind, qint64 value)
    : m_kind(kind)
    , m_identifier(identifier)
    , m_value(value)
{}

HRESULT KJSObjectWarp::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSObjectWarp>(this, identifier, object);
}
