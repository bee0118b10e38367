#pragma once

#include "web/bridge/dispatch/PageNetworks.h"
#include "web/bridge/values/KxLocalStorage.h"
#include "web/containers/commonjsapi/KCommonHttpAccess.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"

#include <QNetworkAccessManager>

namespace corvane {

constexpr char CommonWebScene[] = "commonweb";
// The default size of windows that pages open.
constexpr int PageWindowWidth = 780;
constexpr int PageWindowHeight = 500;

struct KxCommonJsApi::Private
{
    ~Private()
    {
        networks.dropRequests();
        // Their replies belong to the access manager.
        qDeleteAll(accesses);
    }

    PageNetworks networks;
    std::vector<KCommonHttpAccess*> accesses;
    KxLocalStorage storage;
    QString strangersSite; // the other site whose page was the last to use its storage
    std::unique_ptr<KxLocalStorage> strangersStorage;
    QUrl mainPage;
    QUrl redirectedPage;                   // empty if the main page's server hasn't redirected the view
    QMap<QString, QVariantMap> properties; // of sites other than the main page's, keyed by site
    int delayCloseTime = -1;
    QString loginConfirmId;
    QString loginCallback;
};

} // namespace corvane
