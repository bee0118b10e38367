#include "web/bridge/nativex/NativeXLibrary.h"

#include "platform/krt/ksafe.h"
#include "web/bridge/nativex/IVEKJSObject.h"

INativeIntf* loadNativeXLibrary(const QString& path)
{
    krt::ksafe::KLibrary library;
    if (!krt::ksafe::KLibrary::isSafe(path) || !library.load(path))
        return nullptr;
    const auto entry = reinterpret_cast<GetNativeIntfFunction>(library.resolve("GetNativeIntf"));
    return entry ? entry() : nullptr;
}
