#pragma once

#include "platform/Export.h"

namespace platform {

// Sets the current thread's locale to UTF-8 until the object is deleted. Some libraries convert file names
// according to the locale.
class CORVANE_TEST_EXPORT Utf8Text
{
public:
    Utf8Text();
    ~Utf8Text();
    Utf8Text(const Utf8Text&) = delete;
    Utf8Text& operator=(const Utf8Text&) = delete;

private:
    void* m_utf8;
    void* m_before;
};

} // namespace platform
