// A native library for pages that ends its process when a page requests an object.

#include "web/bridge/nativex/IVEKJSObject.h"

#include <cstdlib>

namespace {

class Root final : public INativeIntf
{
public:
    IVEKJSObject* CreateObject() override { std::abort(); }
};

} // namespace

extern "C" Q_DECL_EXPORT INativeIntf* GetNativeIntf()
{
    static Root root;
    return &root;
}
