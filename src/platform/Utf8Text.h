#pragma once

#include "platform/Export.h"

namespace platform {

// Lets libraries that convert names by the thread's locale read and write UTF-8, whatever locale the person
// has set. Holds for the thread that made it, for as long as it lives.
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
