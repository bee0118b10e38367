#include "platform/Modules.h"

#include <QFile>

#include <dlfcn.h>

namespace platform {

bool isLibraryLoaded(const QString& fileName)
{
    void* library = ::dlopen(QFile::encodeName(fileName).constData(), RTLD_LAZY | RTLD_NOLOAD);
    if (library)
        ::dlclose(library);
    return library;
}

} // namespace platform
