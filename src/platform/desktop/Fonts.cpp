#include "platform/desktop/Fonts.h"

#include <dlfcn.h>

namespace platform {

void readFontList()
{
    // Qt uses this library, too, and doesn't read the list again.
    void* const fontconfig = ::dlopen("libfontconfig.so.1", RTLD_LAZY);
    if (const auto init = fontconfig ? reinterpret_cast<int (*)()>(::dlsym(fontconfig, "FcInit")) : nullptr)
        init();
}

} // namespace platform
