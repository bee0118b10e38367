#include "web/engine/addresses/KxCefSchemeHandlerAdapter.h"

#include <cstring>

HRESULT KxCefSchemeHandlerAdapter::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiDataResourceHandler>(this, identifier, object);
}

int KxCefSchemeHandlerAdapter::Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd)
{
    *read = qBound<qint64>(0, size, m_png.size() - m_position);
    std::memcpy(buffer, m_png.constData() + m_position, std::size_t(*read));
    m_position += *read;
    if (isAtEnd)
        *isAtEnd = m_position == m_png.size();
    return 0;
}

int KxCefSchemeHandlerAdapter::Skip(qint64 count, qint64* skipped, qint64* position)
{
    *skipped = qBound<qint64>(0, count, m_png.size() - m_position);
    m_position += *skipped;
    *position = m_position;
    return 0;
}
