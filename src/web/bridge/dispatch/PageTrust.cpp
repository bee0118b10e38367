#include "web/bridge/dispatch/PageTrust.h"

#include "platform/AddressForLog.h"
#include "platform/PathInside.h"
#include "platform/krt/backup.h"
#include "platform/krt/dirs.h"
#include "platform/krt/product.h"
#include "services/domains/TrustedOrigins.h"
#include "services/domains/appconfig/kappconfig.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QDir>
#include <QUrl>

#include <algorithm>

namespace corvane {

namespace {

constexpr const char* TrustedSchemes[] = {
    "mavzarn",
    "mavapp",
    "mavlink",
    "mavvekcloudsvr",
    "mavvek",
    "mavplix",
    "mavvorn",
    "mavpdf",
    "mavwebstartupvek",
    "mavwebstartupplix",
    "mavwebstartupvorn",
    "mavcustomprotocol",
};

} // namespace

bool isTrustedScheme(const QString& scheme)
{
    return std::any_of(std::begin(TrustedSchemes), std::end(TrustedSchemes), [&](const char* trusted) {
        return scheme.compare(QLatin1String(trusted), Qt::CaseInsensitive) == 0;
    });
}

static QStringList trustedFolders()
{
    const QString home = krt::dirs::halvaneHome() + '/' + krt::product::pluginPlatformName();
    return {krt::dirs::launchPath(), krt::dirs::addons("pool"), home + "/webaddons", home + "/jsaddons",
            krt::dirs::diviveData()};
}

bool isTrustedLocalPath(const QString& path)
{
    const QStringList folders = trustedFolders();
    return std::any_of(folders.begin(), folders.end(),
                       [&](const QString& folder) { return platform::liesInside(path, folder); });
}

// Returns the folder that the user has chosen for copies of documents, or an empty string if it isn't inside
// a trusted one. The home folder can be chosen, too, or a drive that doesn't respond, so only the paths are
// compared.
static QString chosenBackupFolder()
{
    const QString chosen = KBackupCenterHelper::chosenBackupPath() + '/';
    const QStringList folders = trustedFolders();
    const bool isInside = std::any_of(folders.begin(), folders.end(), [&](const QString& folder) {
        return chosen.startsWith(QDir::cleanPath(folder) + '/');
    });
    return isInside ? chosen : QString();
}

// Returns whether the file is in a folder for data that isn't the suite's own: copies of documents, data from
// the store and from pages, and images from servers. SVG images can be pages with scripts.
static bool isKeptForOthers(const QString& path)
{
    const QString data = krt::dirs::diviveData();
    const QString folders[] = {kappconfig::getGeneralCachePath(), chosenBackupFolder(),
                               KBackupCenterHelper::defaultBackupPath(), data + "/templates",
                               data + "/TempUploadData"};
    return std::any_of(std::begin(folders), std::end(folders), [&](const QString& folder) {
        return !folder.isEmpty() && platform::liesInside(path, folder);
    });
}

bool isTrustedPage(const QUrl& page)
{
    // A host in a file's address means another machine.
    if (page.isLocalFile())
        return page.host().isEmpty() && isTrustedLocalPath(page.toLocalFile()) &&
               !isKeptForOthers(page.toLocalFile());
    // The browser lets no page of another site open the program's own resources.
    return page.scheme() == "qrc" || isTrustedScheme(page.scheme()) || isTrustedOrigin(page);
}

QUrl pageOf(IJSBrowserInfo* browser)
{
    return browser ? QUrl(browser->GetBrowser()->GetMainFrame()->GetURL()) : QUrl();
}

QString siteOf(const QUrl& page)
{
    if (page.host().isEmpty())
        return page.scheme() + ':' + page.path();
    const int port = page.port(page.scheme() == "https" ? 443 : 80);
    return page.scheme() + "://" + page.host() + ':' + QString::number(port);
}

QString siteForUser(const QUrl& page)
{
    constexpr int LongestName = 60;
    const QString name =
        platform::addressForLog(page.host().isEmpty() ? page : page.adjusted(QUrl::RemovePath));
    return name.size() > LongestName ? QStringLiteral("…") + name.right(LongestName) : name;
}

bool mayHear(const QUrl& shown, const QUrl& asking)
{
    return asking.isEmpty() || siteOf(asking) == siteOf(shown);
}

bool mayOpenEachOther(const QUrl& page, const QUrl& other)
{
    return siteOf(page) == siteOf(other) || (isTrustedPage(page) && isTrustedPage(other));
}

} // namespace corvane
