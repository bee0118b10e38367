#include "services/telemetry/ReliabilityMonitor.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "services/telemetry/KDcInfoCDetail.h"

namespace corvane {

void postSreMonitor(const SreRecord& record)
{
    if (KDcInfoCDetail::isFirebasePlatform())
        return;
    using Post = void (*)(const SreRecord&);
    static const Post post = [] {
        const QString folder = krt::pluginconfig::getPluginPath("rodurodtoolbox");
        if (folder.isEmpty())
            return Post();
        // Never deleted, because reports are sent until the process ends.
        static const auto& library = *new QSharedPointer<QLibrary>(
            KLibraries::holdFile(folder + '/' + krt::getLibFileName("rodurodtoolbox")));
        return corvane::functionOf<Post>(library, "SREMonitorPost");
    }();
    if (post)
        post(record);
}

} // namespace corvane
