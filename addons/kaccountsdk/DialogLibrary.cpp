#include "AccountDialogs.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/Modules.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"

#include <QDir>
#include <QFileInfo>

#include <mutex>

namespace {

// A downloaded copy of the add-on can have newer dialogs beside it, or use the installed ones.
QSharedPointer<QLibrary> load()
{
    const QString name = krt::getLibFileName("kaccountdialogs");
    const QString addOn = platform::loadedModuleAt(reinterpret_cast<quintptr>(&load)).path;
    const QString beside = QFileInfo(addOn).dir().filePath(name);
    const QSharedPointer<QLibrary> library =
        QFileInfo::exists(beside) ? KLibraries::holdFile(beside) : nullptr;
    return library ? library : KLibraries::holdFile(krt::dirs::frameworks(name));
}

} // namespace

QFunctionPointer accountdialogs::findFunction(const char* name)
{
    static std::mutex mutex;
    // Never released, because dialogs can exist until the process ends.
    static auto& library = *new QSharedPointer<QLibrary>;
    const std::lock_guard lock(mutex);
    if (!library)
        library = load();
    return corvane::functionOf<QFunctionPointer>(library, name);
}
