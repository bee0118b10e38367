#include "core/KCfdInputBoxBase.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

KCfdInputBoxBase::~KCfdInputBoxBase() = default;

std::unique_ptr<KCfdInputBoxBase> loadCloudFileDialogProxy()
{
    const auto library = KLibraries::holdAddOn("kcloudfiledialog");
    const auto create =
        corvane::functionOf<decltype(&CreateCfdInputBoxProxy)>(library, "CreateCfdInputBoxProxy");
    return std::unique_ptr<KCfdInputBoxBase>(create ? create() : nullptr);
}
