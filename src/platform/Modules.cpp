#include "platform/Modules.h"

#include <QFile>
#include <QFileInfo>

#include <dlfcn.h>

namespace platform {

bool isLibraryLoaded(const QString& fileName)
{
    void* library = ::dlopen(QFile::encodeName(fileName).constData(), RTLD_LAZY | RTLD_NOLOAD);
    if (library)
        ::dlclose(library);
    return library;
}

QString moduleNameOf(const void* address)
{
    Dl_info module = {};
    if (!::dladdr(address, &module) || !module.dli_fname)
        return QString();
    const QFileInfo file(QFile::decodeName(module.dli_fname));
    const bool isLibrary = file.fileName().startsWith("lib") && file.completeSuffix().startsWith("so");
    return isLibrary ? file.baseName().mid(3) : file.baseName();
}

} // namespace platform
