#include "web/bridge/jscore/DialogAddresses.h"

#include "platform/krt/KCommonEvent.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <QCoreApplication>
#include <QUrl>

namespace corvane {

namespace {

constexpr int HostEvent = 0x806A;
constexpr int MayOpenDialog = 31;

} // namespace

bool isDialogUrlAllowed(IJSApiBrowsersGroup* asker, const QUrl& url)
{
    if (!asker || isTrustedScheme(url.scheme()) || (url.isLocalFile() && isTrustedPage(url)))
        return true;
    bool isAllowed = url.scheme() == "http" || url.scheme() == "https";
    KEventArg4<int, QString, QString, bool*> question(HostEvent, MayOpenDialog, url.host(QUrl::FullyDecoded),
                                                      asker->GetName(), &isAllowed);
    if (qApp)
        QCoreApplication::sendEvent(qApp, &question);
    return isAllowed;
}

} // namespace corvane
