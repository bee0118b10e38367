#pragma once

#include "web/bridge/values/KxLocalStorage.h"
#include "web/containers/commonjsapi/KCommonHttpAccess.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"

#include <QNetworkAccessManager>

namespace corvane {

constexpr char CommonWebScene[] = "commonweb";
// The size of windows that pages open without one.
constexpr int PageWindowWidth = 780;
constexpr int PageWindowHeight = 500;

struct KxCommonJsApi::Private
{
    ~Private()
    {
        // Their replies belong to the access manager.
        qDeleteAll(accesses);
    }

    std::unique_ptr<QNetworkAccessManager> network;
    std::vector<KCommonHttpAccess*> accesses;
    KxLocalStorage storage;
    int delayCloseTime = -1;
    QString loginConfirmId;
    QString loginCallback;
};

} // namespace corvane
