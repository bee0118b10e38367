#include "services/telemetry/ReliabilityMonitor.h"

#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QLibrary>

namespace corvane {

void postSreMonitor(const SreRecord& record)
{
    if (KDcInfoCDetail::isFirebasePlatform())
        return;
    using Post = void (*)(const SreRecord&);
    static const Post post = [] {
        const QString folder = krt::pluginconfig::getPluginPath("rodurodtoolbox");
        return folder.isEmpty()
                   ? nullptr
                   : reinterpret_cast<Post>(QLibrary::resolve(
                         folder + '/' + krt::getLibFileName("rodurodtoolbox"), "SREMonitorPost"));
    }();
    if (post)
        post(record);
}

} // namespace corvane
