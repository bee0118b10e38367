/*
 * Reads each input as an update description and checks the entries that come out. The input goes
 * through a file in memory, as the reader expects a path. Result and error record must agree.
 */
#include "platform/PathInside.h"
#include "runtime/patching/PatchErrorRecord.h"
#include "runtime/patching/UpdateEntry.h"

#include <cstdlib>

#include <sys/mman.h>
#include <unistd.h>

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    using namespace patching;
    static const int file = ::memfd_create("Update.cfg", 0);
    // Emptying the file first removes the end of a longer previous input.
    if (::ftruncate(file, 0) != 0 || ::pwrite(file, data, size, 0) != ssize_t(size))
        std::abort();

    QVector<UpdateEntry> entries;
    PatchErrorRecord errors;
    // This path opens the memory file by its descriptor, without a file on disk.
    const PatchResult result = readUpdateCfg(entries, QString("/proc/self/fd/%1").arg(file), errors);
    if ((result == PatchDone) != (errors.lastId() == 0))
        std::abort();
    for (const UpdateEntry& entry : entries) {
        // Accepted paths must be inside the folder. /proc/sys exists on every computer and contains no links.
        if (platform::pathInside("/proc/sys", localPath(entry.filename)).isEmpty() ||
            describeEntry(entry).isEmpty())
            std::abort();
    }
    return 0;
}
