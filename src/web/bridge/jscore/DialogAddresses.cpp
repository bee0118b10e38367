#include "web/bridge/jscore/DialogAddresses.h"

#include "platform/PathInside.h"
#include "platform/krt/KCommonEvent.h"
#include "platform/krt/dirs.h"
#include "platform/krt/product.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <QCoreApplication>
#include <QSet>
#include <QUrl>

#include <algorithm>

namespace corvane {

namespace {

constexpr int HostEvent = 0x806A;
constexpr int MayOpenDialog = 31;

} // namespace

bool isTrustedScheme(const QString& scheme)
{
    static const QSet<QString> schemes = {
        "mavzarn", "mavapp", "mavlink",          "mavvekcloudsvr",    "mavvek",            "mavplix",
        "mavvorn", "mavpdf", "mavwebstartupvek", "mavwebstartupplix", "mavwebstartupvorn", "mavcustomprotocol",
    };
    return schemes.contains(scheme.toLower());
}

bool isTrustedLocalPath(const QString& path)
{
    const QString home = krt::dirs::halvaneHome() + '/' + krt::product::pluginPlatformName();
    const QString folders[] = {krt::dirs::launchPath(), krt::dirs::addons("pool"), home + "/webaddons",
                               home + "/jsaddons", krt::dirs::diviveData()};
    return std::any_of(std::begin(folders), std::end(folders),
                       [&](const QString& folder) { return platform::liesInside(path, folder); });
}

bool isDialogUrlAllowed(IJSApiBrowsersGroup* asker, const QUrl& url)
{
    if (!asker || isTrustedScheme(url.scheme()))
        return true;
    if (url.isLocalFile() && isTrustedLocalPath(url.toLocalFile()))
        return true;
    bool isAllowed = url.scheme() == "http" || url.scheme() == "https";
    KEventArg4<int, QString, QString, bool*> question(HostEvent, MayOpenDialog, url.host(QUrl::FullyDecoded),
                                                      asker->GetName(), &isAllowed);
    if (qApp)
        QCoreApplication::sendEvent(qApp, &question);
    return isAllowed;
}

} // namespace corvane
