#pragma once

#include "web/bridge/dispatch/PageRequestQueue.h"
#include "web/bridge/values/KxLocalStorage.h"
#include "web/containers/commonjsapi/KCommonHttpAccess.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"

#include <QNetworkAccessManager>

#include <map>

namespace corvane {

constexpr char CommonWebScene[] = "commonweb";
// The default size of windows that pages open.
constexpr int PageWindowWidth = 780;
constexpr int PageWindowHeight = 500;

struct KxCommonJsApi::Private
{
    ~Private()
    {
        strangersRequests.clear();
        // Their replies belong to the access manager.
        qDeleteAll(accesses);
    }

    // Keyed by KxWebViewAsynJSObject::callingSite(), so that sites don't share cookies.
    std::map<QString, QNetworkAccessManager> networks;
    std::map<QString, PageRequestQueue> strangersRequests; // keyed by callingSite()
    std::vector<KCommonHttpAccess*> accesses;
    KxLocalStorage storage;
    QString strangersSite; // the callingSite() whose storage was used last
    std::unique_ptr<KxLocalStorage> strangersStorage;
    QUrl mainPage;
    QUrl redirectedPage;                   // empty if the main page's server hasn't redirected the view
    QMap<QString, QVariantMap> properties; // of sites other than the main page's, keyed by callingSite()
    int delayCloseTime = -1;
    QString loginConfirmId;
    QString loginCallback;
};

} // namespace corvane
