/*
 * Switches only the calling thread's locale, so the object must be deleted in the thread that
 * created it.
 */
#include "platform/Utf8Text.h"

#include <locale.h>

namespace platform {

Utf8Text::Utf8Text()
    : m_utf8(newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr))
    , m_before(m_utf8 ? uselocale(static_cast<locale_t>(m_utf8)) : nullptr)
{}

Utf8Text::~Utf8Text()
{
    if (m_utf8) {
        uselocale(static_cast<locale_t>(m_before));
        freelocale(static_cast<locale_t>(m_utf8));
    }
}

} // namespace platform
