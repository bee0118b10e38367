#include "desktop/KWindowsStateProxy.h"

#include "core/KCoreApplication.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QEvent>

namespace {

constexpr int FunctionalWindow = 1;

void report(const char* method, const QObject& window)
{
    using vek::zarn::ZarnIpcArg;
    KCoreApplication* const application = corvane::application();
    KCloudSvrProxy* const cloud = application ? application->cloudService() : nullptr;
    if (!cloud)
        return;
    ZarnIpcArg argument;
    argument.method = method;
    argument.argMap["windowName"] = window.metaObject()->className();
    cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), nullptr, {});
}

} // namespace

void KWindowsStateProxy::watchWindow(int kind, QObject* window)
{
    if (kind == FunctionalWindow && window)
        window->installEventFilter(this);
}

bool KWindowsStateProxy::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show)
        report("onFunctionalWindowShown", *watched);
    else if (event->type() == QEvent::Hide)
        report("onFunctionalWindowClosed", *watched);
    return QObject::eventFilter(watched, event);
}

#include "moc_KWindowsStateProxy.cpp"
